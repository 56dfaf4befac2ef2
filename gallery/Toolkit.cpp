// The game's own widgets, as its screens use them: messages, buttons, the pointing finger, and times.
#include "Base/STR.h"
#include "Base/languages.h"
#include "Data/Currency.h"
#include "Hud/HudIcon.h"
#include "Hud/PriceEffect.h"
#include "Toolkit/InfoMsg.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/JellButtonParticle.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/PacketLoadingLayer.h"
#include "Toolkit/PagedScrollLayer.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Device.h"
#include "gallery/MoneySheet.h"
#include "gallery/Page.h"

namespace gallery {

namespace {

constexpr int kOverlayZ = 99;
constexpr int kWaitingSeconds = 3;
constexpr int kMostHarvest = 99;
constexpr const char* kFingerKey = "GALLERY";

// The order is that of the tabs. The length also sizes m_tabs and m_tabNames, so a further sheet
// needs its own tab{n} and tabName{n} in the UI file.
constexpr const char* kSheetNames[] = {"Messages", "Buttons", "Finger", "Times", "Money"};
constexpr const char* kHarvest[] = {"wheat", "corn", "carrot", "tomato", "egg", "milk", "rice", "potato"};
// In seconds, from 45 to 259200. A further entry needs its own duration{n}, limit{n} and detail{n}
// label.
constexpr int kDurations[] = {45, 5 * 60 + 20, 2 * 3600, 26 * 3600, 3 * 86400};

// The name of the harvest serves three times: as the label, as the stem of the picture's file
// name, and, read back from the label, in the message of a sale.
class HarvestItem : public Node
{
public:
    void show(const std::string& harvest)
    {
        m_name->setString(harvest);
        m_icon->swapPicture(harvest + "_icon.png");
    }
    void onUILoaded() override
    {
        on("sell", [this](Node* button) { sell(button); });
    }

private:
    void sell(Node* button)
    {
        const Size size = button->size();
        // The middle of the button's upper edge, in world coordinates.
        InfoUI::say(button->toWorld({size.width / 2, size.height}), m_name->text() + " sold!");
    }

    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
};

/// Keeps its touches to itself: scrolling does not turn the page.
class HarvestList : public ItemList<HarvestItem>
{
public:
    using ItemList::ItemList;
    bool sharesTouches() const override { return false; }
};

// Shows the widgets on sheets, one for each tab. The page is also the ScreenHost that they work
// with, and the delegate that hears from the pager when the sheets have scrolled.
class Toolkit : public Page, public ScreenHost, public PagedScrollDelegate
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        on("tab{n}", [this](int number) { onTab(number); });
        on("message{n}", [this](int number) { onMessage(number); });
        on("less", [this] { onLess(); });
        on("more", [this] { onMore(); });
        on("lock", [this] { onLock(); });
        on("pay", [this](Node* button) { onPay(button); });
        on("float", [this] { floating(); });
        on("next", [this] { onNext(); });
        on("hide", [this] { onHide(); });
        on("ring", [this] { onRing(); });
        // The locale is chosen before the local texts are set, and both come before the time
        // strings below are made.
        STR::g_locale = spokenLanguage(Device::language());
        STR::setLocalLangInfo();
        for (std::size_t i = 0; i < std::size(kMessages); ++i)
            m_captions[i]->setString(kMessages[i].caption);
        for (std::size_t i = 0; i < std::size(kSheetNames); ++i)
            m_tabNames[i]->setString(kSheetNames[i]);
        for (std::size_t i = 0; i < std::size(kDurations); ++i) {
            m_durations[i]->setString(TimeUtil::toString(kDurations[i]));
            m_limits[i]->setString(TimeUtil::toLimitString(kDurations[i]));
            m_details[i]->setString(TimeUtil::toLimitStringDetail(kDurations[i]));
        }
        make<HarvestList>(m_listPlace, ListLayout{.item = "toolkit_item"})
            ->show(std::size(kHarvest), [](HarvestItem& item, int index) { item.show(kHarvest[index]); });
        // The sheets stand in the UI file as children of the pager, which now gets them as its
        // pages, with this page as delegate.
        m_sheets->initWithLayers(m_sheets->heldChildren(), this);
    }

    void onEnter() override
    {
        // Becoming the current host and taking in the timer come before Page::onEnter(), which
        // starts the opening sequence.
        becomeCurrent();
        SimpleTimer::instance()->moveInto(this);
        // Starting after 0 fills the clock at once; otherwise it would keep the text of the UI
        // file for the first second.
        schedule("clock", every(1).startingAfter(0),
                 [this](float) { m_clock->setString(TimeUtil::toTimeString(TimeUtil::nowInMillisecond())); });
        Page::onEnter();
    }

    // The layer on which the host's widgets stand. The three overrides that follow are
    // deliberately empty: the gallery has no gem shop to open and no game to restart.
    Layer* hostLayer() override { return this; }
    void onCloseUI(UILayer*) override {}
    void openGemShopUI() override {}
    void msgAndRestart(const std::string&, const std::string&) override {}

    void scrollLayerDidScroll(PagedScrollLayer* sheets) override
    {
        // Pages count from 1 and tabs from 0. On page 3 the tab at index 2 is disabled and the
        // others can be pressed.
        for (int i = 0; i < m_tabs.size(); ++i)
            m_tabs[i]->setEnabled(i + 1 != sheets->currentPage());
    }

private:
    // Joins a caption to the method that shows its message, so one table serves both the labels
    // and the buttons.
    struct Message
    {
        const char* caption;
        void (Toolkit::*show)();
    };
    // The length is written out because std::size needs it in onUILoaded(), ahead of the
    // definition below the class.
    static const Message kMessages[12];

    void onTab(int number) { m_sheets->moveToPage(number); }
    // message1 calls the method in row 0.
    void onMessage(int number) { (this->*kMessages[number - 1].show)(); }

    // --- Messages ------------------------------------------------------------------------------------------
    void notice() { MsgBox::show("The barn is full. Sell something, or make it larger!"); }
    void question()
    {
        MsgBox::show("Do you want to sell everything?", MsgBox::OK_CANCEL, [] { InfoUI::say("All sold!"); });
    }
    void price()
    {
        showPrice("Do you want to finish this order now?", MsgBox::OK_CANCEL_CURRENCY, CURRENCY_GEM);
    }
    void fewCoins() { showPrice("So many coins are missing:", MsgBox::OK_CURRENCY_NOTITLE, CURRENCY_COIN); }
    void missedFish()
    {
        if (MsgBox* box = showPrice("The fish got away. Try again?", MsgBox::TSURI_CONTINUE, CURRENCY_GEM))
            box->setCutSceneMsg("Missed!");
    }
    // Shows a box with a price and returns it for further changes, or null if there is none;
    // missedFish() checks for that before it adds its own line.
    MsgBox* showPrice(const std::string& message, MsgBox::TYPE type, int currency)
    {
        MsgBox* box = MsgBox::show(message, type);
        if (box)
            box->setCurrency(currency, 500, 120, true);
        return box;
    }
    void explanation()
    {
        // Made first and shown apart, by showOnStage(), unlike the boxes that MsgBox::show()
        // brings up in one step.
        const auto box = MsgBox::createWithFormat(
            "Everybody in this list may come to live on your farm. How likely each one "
            "is stands beside the name. Who lives with you already may come again, and "
            "then brings a present for the others.",
            MsgBox::GACHA_INFO, "Who comes?");
        if (box)
            box->showOnStage();
    }
    void bottom() { MsgBox::show("Do you want to put it here?", MsgBox::BOTTOM); }
    void house() { MsgBox::show("Do you want to live in the mill?", MsgBox::BOTTOM_HOUSE_CHANGE); }
    void news() { MsgBox::show(STR::get("SERVER_UPGRADE")); }
    void popup()
    {
        if (const auto popup = InfoMsg::createFromUIFile("There is more land now!")) {
            // The popup joins the page before it opens.
            addChild(popup);
            popup->open();
        }
    }
    void floating() { InfoUI::say("Not so fast!"); }
    void waiting()
    {
        const auto overlay = PacketLoadingLayer::createFromUIFile();
        if (!overlay)
            return;
        addChild(overlay, kOverlayZ);
        // Nothing is really being loaded, so the overlay removes itself after three seconds.
        overlay->run(sequence({delay(kWaitingSeconds), removeSelf()}));
    }

    // --- Buttons -------------------------------------------------------------------------------------------
    void onLess() { showAmount(m_amountShown - 1); }
    void onMore() { showAmount(m_amountShown + 1); }
    void showAmount(int amount)
    {
        // Stops at both ends: "less" at 0 stays at 0, and "more" at 99 stays at 99.
        m_amountShown = std::clamp(amount, 0, kMostHarvest);
        m_amount->setString(std::to_string(m_amountShown));
    }
    void onLock()
    {
        // The tick is turned here first, and the second button then follows the new state: ticked
        // means disabled.
        m_lock->setChecked(!m_lock->isChecked());
        m_locked->setEnabled(!m_lock->isChecked());
    }
    void onPay(Node* button)
    {
        if (const auto effect = JellButtonParticle::createFromUIFile())
            effect->play(button, 30);
    }

    // --- The finger ----------------------------------------------------------------------------------------
    void onNext()
    {
        // The four goals share one key, so onHide() can take the finger away without knowing which
        // goal it points at.
        m_goals[m_nextGoal]->indicate(true, {}, kFingerKey);
        // Goes round: 0, 1, 2, 3 and again 0.
        m_nextGoal = (m_nextGoal + 1) % m_goals.size();
    }
    void onHide()
    {
        // False means that no finger was there to hide, and the text says so.
        if (!NodeIndicator::hideWithGlobalKey(kFingerKey))
            InfoUI::say("Nobody points at anything");
    }

    void onRing()
    {
        SimpleTimer::instance()->addTimer(
            this, 3, [] { InfoUI::say("Ring!"); }, "bell");
    }

    Named<PagedScrollLayer> m_sheets{this, "sheets"};
    Numbered<ImageButton, std::size(kSheetNames)> m_tabs{this, "tab{n}"};
    Numbered<Label, std::size(kSheetNames)> m_tabNames{this, "tabName{n}"};
    // One for each row of kMessages; the two lengths have to change together.
    Numbered<Label, 12> m_captions{this, "caption{n}"};
    Named<Label> m_amount{this, "amount"};
    int m_amountShown = 10;
    Named<CheckButton> m_lock{this, "lock"};
    Named<JellButton> m_locked{this, "locked"};
    Named<Node> m_listPlace{this, "list"};
    Numbered<IndicatorNode, 4> m_goals{this, "goal{n}"};
    std::size_t m_nextGoal = 0;
    Named<Label> m_clock{this, "clock"};
    Numbered<Label, std::size(kDurations)> m_durations{this, "duration{n}"};
    Numbered<Label, std::size(kDurations)> m_limits{this, "limit{n}"};
    Numbered<Label, std::size(kDurations)> m_details{this, "detail{n}"};
};

// The order is that of the buttons: row 0 belongs to message1 and caption1. A new row also needs
// the length in the class raised.
const Toolkit::Message Toolkit::kMessages[] = {
    {"A notice", &Toolkit::notice},
    {"A question", &Toolkit::question},
    {"Its price", &Toolkit::price},
    {"Too few coins", &Toolkit::fewCoins},
    {"A missed fish", &Toolkit::missedFish},
    {"An explanation", &Toolkit::explanation},
    {"At the bottom", &Toolkit::bottom},
    {"Another house", &Toolkit::house},
    {"News", &Toolkit::news},
    {"The stage's popup", &Toolkit::popup},
    {"A floating text", &Toolkit::floating},
    {"Wait a moment", &Toolkit::waiting},
};

} // namespace

void addToolkit(ClassTable& classes)
{
    // The strings are the class names by which UI files ask for these types, so they must match
    // the files letter for letter, "hud_icon" included.
    classes.add<Toolkit>("Toolkit")
        .add<MoneySheet>("MoneySheet")
        .add<HudIcon>("hud_icon")
        .add<PriceEffect>("PriceEffect");
}

} // namespace gallery
