// An actress plays the sequences of her UI file, and chicks race with one ease each.
#include "engine/Player.h"
#include "gallery/Page.h"

#include <array>

namespace gallery {

using namespace engine;

namespace {

constexpr std::array kEases{Ease::Out, Ease::InOut, Ease::BackOut, Ease::BounceOut, Ease::ElasticOut};
constexpr float kRaceSeconds = 2;
constexpr float kTrack = 0.75f; // share of the field: some run past their goal and come back

class Theatre : public Page
{
public:
    void onEnter() override
    {
        Page::onEnter();
        Player::of(m_actor)->run("idle");
    }
    void onUILoaded() override
    {
        Page::onUILoaded();
        on("play", [this](Node* button) { onPlay(button); });
        on("race", [this] { onRace(); });
    }

private:
    /// The buttons are named after the sequences.
    void onPlay(Node* button) { Player::of(m_actor)->run(button->name()); }
    void onRace()
    {
        if (m_chicks[0]->hasActions())
            return;
        const float way = kTrack * m_chicks[0]->parent()->size().width;
        for (std::size_t i = 0; i < kEases.size(); ++i)
            m_chicks[i]->run(sequence({ease(kEases[i], moveBy(kRaceSeconds, {way, 0})), delay(0.8f),
                                       ease(Ease::InOut, moveBy(0.6f, {-way, 0}))}));
    }

    Named<Node> m_actor{this, "actor"};
    Numbered<Node, kEases.size()> m_chicks{this, "chick{n}"};
};

} // namespace

void addTheatre(ClassTable& classes)
{
    classes.add<Theatre>("Theatre");
}

} // namespace gallery
