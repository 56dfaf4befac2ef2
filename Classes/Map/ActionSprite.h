// A single picture that plays named actions and walks, as ActionLayer does for a figure from a UI file.
#pragma once

#include "Map/ActionLayer.h"
#include "engine/Picture.h"

class ActionSprite : public Picture
{
public:
    bool initWithSpriteFrameName(const std::string& name) { return showPicture(name); }

    void insertAction(const std::string& name, Action action) { m_actions.insert(name, std::move(action)); }
    void doAction(const std::string& name) { m_actions.play(name); }

    void insertPath(ActionInPath segment) { m_paths.push_back(std::move(segment)); }
    /// Of the whole queue; a segment's own flag does not count here.
    void setRepeat(bool repeat) { m_repeat = repeat; }
    void startPath();
    void removeAndStartPath();
    /// The stretch that is being walked is walked to its end.
    void removeAllPath() { m_paths.clear(); }

    bool isSelected(Point world) const { return hit(world); }

private:
    void dropFrontPath();

    NamedActions m_actions{*this};
    std::deque<ActionInPath> m_paths;
    bool m_repeat = false;
};
