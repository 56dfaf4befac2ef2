// What has come of a composition: the rod's gauge fills, and its strength counts up. The sequences of the UI
// file decide when. It is told of the rod before that one changes.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "Tsuri/Core/TsuriItems.h"
#include "engine/Label.h"

#include <vector>

class TsuriRodComposeProgressUI : public UILayerModal
{
public:
    static Ref<TsuriRodComposeProgressUI> createFromUIFile();

    // --- In this order, and before it opens ----------------------------------------------------------------
    void setResultRod(int instanceId);
    void setMaterialRod(const std::vector<int>& instanceIds);
    void setResultStatus(int level, int exp);

    bool open() override;
    bool close() override;
    /// Closes when the server has not agreed, and the rod is not what is shown here.
    void refresh() override;

    bool isBoardTouched(Touch*) override { return true; }

private:
    static constexpr int kMostMaterials = 6;

    /// A value that goes up by one a frame.
    struct Count
    {
        int shown = 0;
        int left = 0;
    };

    void onUILoaded() override;
    void showResult();

    void startGauge();
    void startRemainGauge();
    void endGauge();
    void runGauge(int from, int to, int level);
    void showGauge(int exp, int need);
    void countUp(const char* name, Count& count, Label& label);

    bool hasRisen() const { return m_after.level != m_before.level; }
    bool isAtMaxLevel() const;

    Named<Picture> m_targetRod{this, "target_rod"};
    Numbered<Picture, kMostMaterials> m_materials{this, "material{n}"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_attackBefore{this, "atk_before"};
    Named<Label> m_attackAfter{this, "atk_after"};
    Named<Label> m_criticalBefore{this, "crt_before"};
    Named<Label> m_criticalAfter{this, "crt_after"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_maxLevel{this, "max_level"};
    Named<Panel> m_expGauge{this, "exp_gauge"};
    Named<Label> m_exp{this, "exp"};

    TsuriRod m_before;
    TsuriRod m_after;
    Count m_attack;
    Count m_critical;
};
