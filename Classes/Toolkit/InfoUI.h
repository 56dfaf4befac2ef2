// A text that floats up from a point and fades. At most five are alive; one more takes the place of the
// oldest.
//
//     InfoUI::say(touch->location(), STR::get("NOT_YET"));
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class InfoUI : public Layer
{
public:
    /// Shows a text on the stage, in its middle if no place is given.
    static void say(const std::string& text);
    static void say(Point at, const std::string& text);

    /// Not shown yet. With single, null while any other is alive.
    static Ref<InfoUI> createFromUIFile(bool single);
    ~InfoUI() override;

    /// In the middle of the screen.
    void show(const std::string& text);
    /// The point is one of the stage. A fixed text stands still while it fades.
    void show(Point at, const std::string& text, bool fixed = false);
    /// On any node, in its coordinates.
    void showToUI(Point at, const std::string& text, Node* parent, bool fixed = false);
    void setTextColor(Color color);

    void onExit() override;

private:
    void setText(const std::string& text);
    /// Where the whole text can be seen.
    Point nearestPlace(Point world) const;

    Named<Label> m_msg{this, "msg"};
    Named<Panel> m_ground{this, "ground"}; ///< so that it can be read over pictures
};
