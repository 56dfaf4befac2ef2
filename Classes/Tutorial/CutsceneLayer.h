// A layer whose coming and going the conditions of tutorials can wait for, as they do for a screen's.
#pragma once

#include "Toolkit/UILayerEventMgr.h"
#include "engine/Layer.h"

#include <string>

class CutsceneLayerEventMgr : public NamedTriggers, public Singleton<CutsceneLayerEventMgr>
{
};

class CutsceneLayer : public Layer
{
public:
    void setTriggerName(const std::string& name) { m_triggerName = name; }

    void onEnter() override
    {
        Layer::onEnter();
        report(true);
    }
    void onExit() override
    {
        Layer::onExit();
        report(false);
    }

private:
    void report(bool opened) const
    {
        if (!m_triggerName.empty())
            CutsceneLayerEventMgr::instance()->checkEventTrigger(m_triggerName, opened);
    }

    std::string m_triggerName;
};
