/*
 * Turns switches and places into track names and hands them to the engine's Music and Effects. The
 * three mode setters share one pair of switches, stored and compared by changeSwitches(), so a
 * repeated pair normally leaves the music alone. Battle screens and pauseBgm() raise m_bgmPaused
 * without touching that pair, and the resume call of the same mode then picks the track again from
 * what was stored.
 */
#include "Base/SoundMgr.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "engine/Files.h"
#include "engine/View.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float kNormalVolume = 0.6f;
constexpr float kLowVolume = 0.15f;
constexpr float kNear = 150; // points from the middle of the screen
constexpr float kFar = 350;

constexpr const char* kFarmTrack = "bgm.mp3";
constexpr const char* kLoadingTrack = "bgm_loading.mp3";
constexpr const char* kAreaListTrack = "bgm_fishingMain.mp3";
constexpr const char* kHouseTrack = "bgm_qx_house.mp3";
constexpr const char* kBattleTrack = "bgm_battle.mp3";
constexpr const char* kLaboratoryTrack = "bgm_raid_laboratory.mp3";

void play(const std::string& track)
{
    // A track started by playOtherBgm() or a lowered volume may have come before, so the level is
    // set anew for every track started here.
    Music::setVolume(kNormalVolume);
    Music::play(track);
}

/// Empty when neither the spot nor its area has music.
std::string spotTrack(int areaId, int spotId, int spotKind)
{
    const std::string spot = make_string::format("bgm_%d_%d", areaId, spotId);
    const std::string area = make_string::format("bgm_%d_normal", areaId);
    const std::string water = spotKind == 1 ? "_river" : spotKind == 2 ? "_sea" : "";
    // The order is the preference: area 3, spot 2, kind 1 tries bgm_3_2_river, bgm_3_2,
    // bgm_3_normal_river and bgm_3_normal. Without a kind the water part is empty.
    for (const std::string& track : {spot + water, spot, area + water, area})
        if (Files::exists(track + ".mp3"))
            return track + ".mp3";
    return {};
}

// Full up to kNear, silent from kFar on, and a straight line between: at 250 points (350 - 250) /
// 200 gives 0.5.
float distanceGain(Point position)
{
    const Size design = View::designSize();
    const float distance = position.distanceTo({design.width / 2, design.height / 2});
    return std::clamp((kFar - distance) / (kFar - kNear), 0.0f, 1.0f);
}

} // namespace

// --- Music of the modes ------------------------------------------------------------------------------------

bool SoundMgr::changeSwitches(bool on, bool loading)
{
    // Both are exchanged before the comparison, since a short-circuit there could leave the second
    // one unstored.
    const bool wasOn = std::exchange(m_bgmOn, on);
    const bool wasLoading = std::exchange(m_loadingBgm, loading);
    return on != wasOn || loading != wasLoading;
}

void SoundMgr::setBgm(bool on, bool loading)
{
    if (!changeSwitches(on, loading))
        return;
    if (on)
        playFarmBgm();
    else
        Music::stop();
}

void SoundMgr::playFarmBgm()
{
    play(m_loadingBgm ? kLoadingTrack : kFarmTrack);
}

void SoundMgr::setTsuriBgm(bool on, bool loading, int areaId, int spotId, int spotKind, bool force)
{
    if (!changeSwitches(on, loading) && !force)
        return;
    // Kept even when the music goes off or loading plays, because resumeTsuriBgm() has only these
    // to find the track again.
    m_areaId = areaId;
    m_spotId = spotId;
    m_spotKind = spotKind;
    if (!on)
        return Music::stop();
    if (loading)
        return play(kLoadingTrack);
    if (areaId <= 0)
        return play(kAreaListTrack);

    const std::string track = spotTrack(areaId, spotId, spotKind);
    if (track.empty())
        return logAssert("no BGM");
    play(track);
}

void SoundMgr::setHouseBgm(bool on, bool loading)
{
    if (!changeSwitches(on, loading))
        return;
    if (on)
        play(kHouseTrack);
    else
        Music::stop();
}

// --- Music of screens --------------------------------------------------------------------------------------

void SoundMgr::interruptWith(const std::string& track)
{
    if (!m_bgmOn)
        return;
    // Not asked first whether a pause is on: a second screen may replace the track of the first,
    // and one resume ends both.
    m_bgmPaused = true;
    play(track);
}

void SoundMgr::setBattleBgm()
{
    interruptWith(kBattleTrack);
}

void SoundMgr::setBattleLabBgm()
{
    interruptWith(kLaboratoryTrack);
}

void SoundMgr::pauseBgm()
{
    // A pause that is already on stays as it is, so a battle track keeps playing.
    if (!m_bgmOn || m_bgmPaused)
        return;
    m_bgmPaused = true;
    Music::stop();
}

bool SoundMgr::endPause()
{
    // Answers true once per pause, so a resume without a pause does not restart the track. With
    // the music off the flag is left alone.
    return m_bgmOn && std::exchange(m_bgmPaused, false);
}

void SoundMgr::resumeBgm()
{
    if (endPause())
        playFarmBgm();
}

void SoundMgr::resumeTsuriBgm()
{
    if (!m_bgmOn)
        return;
    m_bgmPaused = false;
    // The switches have not changed since the pause, so without force this call would return at
    // once.
    setTsuriBgm(true, m_loadingBgm, m_areaId, m_spotId, m_spotKind, true);
}

void SoundMgr::resumeHouseBgm()
{
    if (endPause())
        play(kHouseTrack);
}

void SoundMgr::playOtherBgm(const std::string& file)
{
    if (m_bgmOn)
        Music::play(file);
}

void SoundMgr::setBgmVolumeLow()
{
    setBgmVolume(kLowVolume);
}

void SoundMgr::setBgmVolumeNormal()
{
    setBgmVolume(kNormalVolume);
}

void SoundMgr::setBgmVolume(float volume)
{
    Music::setVolume(volume);
}

// --- Effects -----------------------------------------------------------------------------------------------

void SoundMgr::eff(bool on)
{
    // playEff() does not look at this switch; effects still start, at volume 0.
    m_effOn = on;
    Effects::setVolume(on ? 1 : 0);
}

EffectId SoundMgr::playEff(const std::string& file)
{
    return Effects::play(file);
}

EffectId SoundMgr::playEff(const std::string& file, Point position)
{
    if (file.find("ui_") != std::string::npos)
        return playEff(file);
    // At 250 points and a map volume of 0.8 the gain is 0.5 * 0.8 = 0.4.
    return Effects::play(file, {.gain = distanceGain(position) * m_mapEffVolume});
}
