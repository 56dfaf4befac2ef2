// Which music plays, and whether music and sound effects are switched on. A screen that shows something grand
// pauses the music of its mode and has it start again when it closes.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Geometry.h"
#include "engine/Sound.h"

#include <string>

class SoundMgr : public Singleton<SoundMgr>
{
public:
    bool isBgmOn() const { return m_bgmOn; }
    bool isEffOn() const { return m_effOn; }

    // --- Music of the modes --------------------------------------------------------------------------------
    /// The farm's, or the one for loading. The same call again changes nothing.
    void setBgm(bool on, bool loading);
    /// The spot's own music, or else that of its area; the area list's without an area. Only force starts it
    /// anew when neither switch has changed.
    void setTsuriBgm(bool on, bool loading, int areaId, int spotId, int spotKind, bool force);
    void setHouseBgm(bool on, bool loading);

    // --- Music of screens ----------------------------------------------------------------------------------
    void setBattleBgm();
    void setBattleLabBgm();
    void pauseBgm();
    /// Start the music of their mode again after any of the three above.
    void resumeBgm();
    void resumeTsuriBgm();
    void resumeHouseBgm();
    /// A track that a tutorial asks for.
    void playOtherBgm(const std::string& file);
    /// Leaves it to the next music of a mode to take the tutorial's place.
    void stopOtherBgm() {}

    void setBgmVolumeLow();
    void setBgmVolumeNormal();
    void setBgmVolume(float volume);

    // --- Effects -------------------------------------------------------------------------------------------
    void eff(bool on);
    EffectId playEff(const std::string& file);
    /// A sound of the map: the further from the middle of the screen, the softer. Files with "ui_" in their
    /// name play as above.
    EffectId playEff(const std::string& file, Point position);
    void stopEff(EffectId id) { Effects::stop(id); }
    void stopAllEff() { Effects::stopAll(); }
    bool isEffPlaying(EffectId id) const { return Effects::isPlaying(id); }
    /// How loud the sounds of the map are at the present zoom.
    void setMapEffVolume(float volume) { m_mapEffVolume = volume; }
    float mapEffVolume() const { return m_mapEffVolume; }

    /// The language of the voices, and which voice packs are there.
    static inline std::string& g_voice = classWide<std::string>("en");
    static inline bool& g_voiceJPdownloaded = classWide(false);
    static inline bool& g_voiceENdownloaded = classWide(false);

private:
    /// Stores both switches; false when they are so already.
    bool changeSwitches(bool on, bool loading);
    void interruptWith(const std::string& file);
    bool endPause();
    void playFarmBgm();

    bool m_bgmOn = true;
    bool m_effOn = true;
    bool m_loadingBgm = false;
    bool m_bgmPaused = false;
    int m_areaId = 0;
    int m_spotId = 0;
    int m_spotKind = 0; ///< 1 river, 2 sea
    float m_mapEffVolume = 1;
};
