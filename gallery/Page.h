// A page of the gallery: a screen from a UI file that opens over the meadow, and closes by its button, by the
// Back key or by a touch beside its board.
#pragma once

#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/UIFile.h"

#include <functional>
#include <string>

namespace gallery {

class Page : public engine::Layer
{
public:
    /// Null for an unknown name.
    static engine::Ref<Page> read(const std::string& name);

    bool init() override;
    void setCloseHandler(std::function<void()> handler) { m_onClose = std::move(handler); }
    void close();

    void onUILoaded() override;
    void onEnter() override;
    bool onTouchBegan(engine::Touch* touch, engine::TouchEvent* event) override;
    void onTouchEnded(engine::Touch* touch, engine::TouchEvent* event) override;
    void onKeyReleased(engine::Key key) override;

private:
    engine::Named<engine::Node> m_board{this, "board"};
    std::function<void()> m_onClose;
};

// Each page tells its classes, which its UI file uses.
void addStall(engine::ClassTable& classes);
void addWorkshop(engine::ClassTable& classes);
void addNoticeBoard(engine::ClassTable& classes);
void addPictureBook(engine::ClassTable& classes);
void addTheatre(engine::ClassTable& classes);
void addFireworks(engine::ClassTable& classes);
void addLittleFarm(engine::ClassTable& classes);
void addRadio(engine::ClassTable& classes);
void addCinema(engine::ClassTable& classes);
void addToolkit(engine::ClassTable& classes);

} // namespace gallery
