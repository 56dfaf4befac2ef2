/*
 * Reads the attachments of a reply once, in the constructor, and keeps what they tell of the
 * origin of a pull. sourceOf then judges a single record against that, and modeFor compares the
 * standing before and after to choose the screen's mode.
 */
#include "Residents/ResidentDraw.h"

#include "Comm/CommReply.h"
#include "Events/EventMgr.h"
#include "Mystery/GachaItemMixEvent.h"

ResidentDraw::ResidentDraw(const Json::Value& reply)
{
    const Json::Value& attachments = json::list(reply, "batch_attachments");
    const GachaItemMixEvent* mix = EventMgr::instance()->getValidGachaItemMixEvent();
    for (const Json::Value& entry : attachments)
        if (const int id = json::number(entry, "gacha_id");
            mix && (id == mix->m_normalGachaId || id == mix->m_specialGachaId)) {
            m_isMix = true;
            m_gachaId = id;
        }
    for (const Json::Value& entry : attachments) {
        if (const int id = json::number(entry, "gacha_id");
            EventMgr::instance()->getValidGachaChoiceEvent(id)) {
            m_isChoice = true;
            m_gachaId = id;
        }
        // Or-ed over the whole loop, so one marked attachment is enough and a later one cannot
        // clear it.
        m_isSecretShop |= json::flag(entry, "is_secretshop");
    }
}

ResidentDraw::Source ResidentDraw::sourceOf(const Json::Value& record) const
{
    if (!json::flag(record, "is_gacha_get"))
        return m_isSecretShop ? Source::SecretShop : Source::Grant;
    return m_isMix ? Source::ItemMix : m_isChoice ? Source::Choice : Source::Gacha;
}

ResidentDetailUI::MODE ResidentDraw::modeFor(Standing before, Standing after)
{
    if (before.grade == 0)
        return ResidentDetailUI::MODE_NEW;
    if (after.grade > before.grade)
        return ResidentDetailUI::MODE_LEVEL_UP;
    // From grade 2 with 5 exp to grade 2 with 8 is MODE_EXP_UP; an unchanged standing or a lower
    // grade ends as MODE_NEW.
    return after.grade == before.grade && after.exp > before.exp ? ResidentDetailUI::MODE_EXP_UP
                                                                 : ResidentDetailUI::MODE_NEW;
}
