// How a resident has been won, and so which screen presents him. The server names him in a result of its own,
// which nobody has asked for; only the requests that travelled with it tell where he comes from.
#pragma once

#include "Residents/ResidentDetailUI.h"

#include <json/value.h>

class ResidentDraw
{
public:
    enum class Source
    {
        Grant, ///< no screen presents him
        Gacha,
        ItemMix,
        Choice,
        SecretShop
    };

    /// How far a resident has come; grade 0 for one whom the player does not have.
    struct Standing
    {
        int grade = 0;
        int exp = 0;
    };

    explicit ResidentDraw(const Json::Value& reply);

    Source sourceOf(const Json::Value& record) const;
    /// Of an item mix or a choice.
    int gachaId() const { return m_gachaId; }
    static ResidentDetailUI::MODE modeFor(Standing before, Standing after);

private:
    int m_gachaId = 0;
    bool m_isMix = false;
    bool m_isChoice = false;
    bool m_isSecretShop = false;
};
