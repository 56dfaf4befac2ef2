/*
 * Counts the player's coins and lets earned ones fly to their icon. earn() divides a sum among a
 * few pictures, and m_coins grows only when one lands and calls arrive(), so the count lags behind
 * during a flight. Other code reaches the purse through current(), which gives the one made last.
 */
#include "gallery/Purse.h"

#include "engine/Clock.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/Sound.h"

#include <algorithm>

namespace gallery {

using namespace engine;

namespace {

constexpr int kMostIcons = 6;
constexpr float kIconGap = 0.07f;
constexpr float kFlight = 0.6f;
constexpr int kSpread = 40;
constexpr char kCoin[] = "coin_icon.png";
constexpr char kCoinSound[] = "coin_up.mp3";

Purse* g_purse = nullptr;

/// "1,250"
std::string withCommas(int number)
{
    std::string text = std::to_string(number);
    // Works from the right, so earlier places stay valid: "1234567" gets commas at 4 and 1, and
    // "250" gets none.
    for (int place = static_cast<int>(text.size()) - 3; place > 0; place -= 3)
        text.insert(place, 1, ',');
    return text;
}

Point around(Point place)
{
    const auto shift = [] { return static_cast<float>(Random::below(kSpread)) - kSpread / 2.f; };
    return place + Point{shift(), shift()};
}

} // namespace

Purse::Purse()
{
    g_purse = this;
}

Purse::~Purse()
{
    // A newer purse may have taken the place already, and the end of an older one must not clear
    // it.
    if (g_purse == this)
        g_purse = nullptr;
}

Purse* Purse::current()
{
    return g_purse;
}

void Purse::earn(int coins, Point from)
{
    // One icon for ten coins: 8 coins give 1, 45 give 4, 95 give 6.
    const int icons = std::clamp(coins / 10, 1, kMostIcons);
    const Point to = m_icon->toWorld({m_icon->size().width / 2, m_icon->size().height / 2});
    for (int i = 0; i < icons; ++i) {
        // Differences of rounded running totals, so the shares add up exactly: 45 coins on 4 icons
        // make 11, 11, 11 and 12.
        const int share = coins * (i + 1) / icons - coins * i / icons;
        const auto icon = make<Picture>(kCoin);
        icon->setScale(0);
        icon->setPosition(from);
        Scene::running()->addChild(icon, kHighestZ);
        const Point start = around(from);
        const Point middle = (start + to) / 2 + Point{0, 60};
        icon->run(sequence(
            {delay(kIconGap * static_cast<float>(i)),
             together({ease(Ease::BackOut, scaleTo(0.2f, 0.8f)), moveTo(0.2f, start)}),
             ease(Ease::In, 1.5f, together({curveTo(kFlight, middle, middle, to), scaleTo(kFlight, 0.5f)})),
             removeSelf(), call([this, share] { arrive(share); })}));
    }
}

void Purse::arrive(int coins)
{
    m_coins += coins;
    m_count->setString(withCommas(m_coins));
    Effects::play(kCoinSound);
    if (Player* player = Player::of(this))
        player->run("arrive");
}

void Purse::onUILoaded()
{
    m_count->setString(withCommas(m_coins));
}

} // namespace gallery
