// Tells in passing that an event has given a reward. It lets the notice of an achievement go first, and
// leaves by itself.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class EventBoardNotice : public Layer
{
public:
    /// On a stage, over its screens; or on the screen that has earned the reward, with which it goes.
    static void show(Node& place, const std::string& type);
    /// Both take the type of the event. One that they do not know gets a general notice.
    static Ref<EventBoardNotice> createFromUIFile(const std::string& type);
    void setInfo(const std::string& type);
    using Node::run;
    /// Once it is on the stage.
    void run();

private:
    bool mustWait() const;
    void delayOpen();
    void close() { removeFromParent(); }

    Named<Label> m_title{this, "title"};
    Named<Label> m_message{this, "msg"};
    Named<Picture> m_image{this, "title_image"};
    std::string m_type;
};
