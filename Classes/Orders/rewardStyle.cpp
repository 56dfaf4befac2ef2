/*
 * Sets the colours of reward labels and the glow on items that earn an event bonus. The functions
 * keep no state and may be applied again to the same label or holder, so each also undoes what an
 * earlier call left.
 */
#include "Orders/rewardStyle.h"

#include "Base/make_string.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Toolkit/SequenceUtil.h"
#include "engine/Label.h"
#include "engine/Player.h"

namespace rewardStyle {
namespace {

constexpr Color kBoosted{255, 140, 255, 255};
constexpr Color kInk{76, 31, 1, 255};
constexpr float kOutlineWidth = 1; // two pixels of the large pictures; more would drown our figures

} // namespace

void apply(Label* label, bool isBoosted)
{
    apply(label, isBoosted ? &kBoosted : nullptr);
}

void apply(Label* label, const Color* eventColor)
{
    label->setTextColor(eventColor ? *eventColor : kInk);
    // A label used before may still have its outline, which the plain look must lose; one without
    // is left untouched.
    if (eventColor)
        label->setOutline(kInk, kOutlineWidth);
    else if (label->outline().width > 0)
        label->removeEffects();
}

const Color* unlessBlack(const Color* eventColor)
{
    return eventColor && eventColor->r == 0 && eventColor->g == 0 && eventColor->b == 0 ? &kBoosted
                                                                                        : eventColor;
}

std::string floatText(float value)
{
    return make_string::format("%g", static_cast<double>(value));
}

void showProductGlow(Node* holder, std::string_view orderKind, int itemId)
{
    const EventMgr* events = EventMgr::instance();
    const ProductBonusEvent* event = events->getValidProductBonusEvent();
    // The visibility set here also decides whether to go on, so past the return the event can't be
    // null.
    holder->setVisible(event && events->isProductBonusItem(orderKind, itemId));
    if (!holder->isVisible())
        return;
    // Without this, each call would stack another glow on the last.
    holder->removeAllChildren();
    if (const Ref<Node> glow = EffectFileChange::setEffectChild(event->effectName)) {
        holder->addChild(glow);
        Player::of(glow)->run("04");
    }
}

} // namespace rewardStyle
