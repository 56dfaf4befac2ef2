// The scene of a mode: the farm, the fishing grounds, the house. It opens and closes the screens that stand
// on it, hands on the touches, shows what all modes show, and leads the player from the login to the mode's
// own first request.
//
// A mode supplies its map and its HUD. It says what follows when a screen opens or closes, and what it
// forgets before another place is built. Whoever needs the stage that is shown asks m_instance, and only what
// belongs to one mode asks that mode's stage.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Modes/StageLayout.h"
#include "Toolkit/LayerTouchDispatcher.h"
#include "Toolkit/ScreenHost.h"

#include <array>
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <typeindex>

class AchieveInfo;
class Item;
class LoadingLayer;
class MapView;
class PacketLoadingLayer;
class PlacedObject;
class UILayer;
class UILayerModaless;
struct Flight;
struct Reward;

/// Who keeps the player from touching anything. Each lets go of its own lock only.
enum class TouchLock
{
    Camera, ///< it is on its way
    Lesson, ///< a step of a tutorial
    Effect  ///< something over the whole screen, which leads on
};

class StageInterface : public LayerTouchDispatcher, public ScreenHost
{
public:
    using Callback = std::function<void()>;

    /// The stage that is shown; null before the first.
    static StageInterface* m_instance;

    StageInterface();
    ~StageInterface() override;
    bool init() override;
    Layer* hostLayer() override { return this; }

    // --- Screens: Modes/StageScreens.cpp -------------------------------------------------------------------
    /// What every opener ends with: the screen comes onto the stage, unless it is there, and is the current
    /// one. Null, for a screen that could not be made, changes nothing.
    void present(UILayer* screen, int z = stageZ::kScreen);
    /// The same, but the current screen stays what it is.
    void presentOnTop(UILayer* screen, int z = stageZ::kScreen, int tag = kNoTag);
    /// Where dialogs lie: over every screen that may ask for one.
    virtual int dialogZ() const { return stageZ::kDialog; }
    /// Makes a child of the stage the current screen. The one before closes a step later.
    void openUI(UILayer* screen);
    UILayer* getCurUI() override { return m_curUI; }
    void refreshCurUI();
    void onCloseUI(UILayer* screen) override;
    void closeCurUI();
    void closeModaless() override;
    /// False while a notice stands that the player must answer first.
    bool closeAllUI();
    /// Only what would be in the way of a camera.
    bool closeUIByCamera();

    /// The open screen of this class, or null. The stage keeps no pointers to screens: what stands on it is
    /// found, and what has closed is not. Popups and gauges, which wait hidden, are found by firstChild<T>().
    template <class Screen>
    Screen* shown() const
    {
        for (const Ref<Node>& child : children())
            if (auto* screen = dynamic_cast<Screen*>(child.get()); screen && screen->isOpen())
                return screen;
        return nullptr;
    }
    /// What a feature remembers about the place on screen, in a struct of its own. Made at the first use, and
    /// dropped by clear().
    template <class State>
    State& farmState()
    {
        return stateIn<State>(m_placeStates);
    }
    /// The same for what outlasts a visit: it goes with the stage.
    template <class State>
    State& stageState()
    {
        return stateIn<State>(m_stageStates);
    }

    /// Without a z, a child stands among the screens.
    void addChild(Node* child) override;
    using Node::addChild;

    // --- Touches and the map: Modes/StageTouches.cpp -------------------------------------------------------
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    void onZoom(Touch* one, Touch* other) override;
    void onZoomEnd() override;
    void onUIShown() override;
    void onUIHidden() override;
    /// The loading screen keeps touches away by itself, whatever these say.
    void lockAllTouch(TouchLock by) { m_touchLocks.insert(by); }
    void unlockAllTouch(TouchLock by) { m_touchLocks.erase(by); }
    bool isAllTouchLocked() const { return !m_touchLocks.empty(); }
    /// Answers what was set before.
    bool enableMapZoom(bool allow);

    /// The tile on which the last touch began, or over which it has been dragged since.
    Point touchedTilePos() const { return m_touchedTilePos; }
    /// True when the finger has come to another tile.
    bool refreshTouchedTilePos(Point touch);
    /// The layer that gets the rest of the present touch.
    LayerTouch* focusedLayer() const { return target(); }
    void setFocusedLayer(LayerTouch* layer) { setTarget(layer); }
    void replaceFocusedLayer(LayerTouch* oldLayer, LayerTouch* newLayer);
    /// Offers a dragged thing to the visible nodes of one class, the deepest first, until one takes it.
    template <class Receiver, class Dragged>
    static bool recursiveParticularDispatch(std::vector<Ref<Node>> nodes,
                                            bool (Receiver::*offer)(Touch*, Dragged*), Touch* touch,
                                            Dragged* dragged)
    {
        for (const Ref<Node>& node : nodes) {
            if (!node->isVisible())
                continue;
            if (recursiveParticularDispatch(node->heldChildren(), offer, touch, dragged))
                return true;
            if (auto* receiver = dynamic_cast<Receiver*>(node.get());
                receiver && (receiver->*offer)(touch, dragged))
                return true;
        }
        return false;
    }

    // --- Beside the things on the map: Modes/StageEditing.cpp ----------------------------------------------
    /// Keeps the popup on the screen and scrolls the map with it. Answers by how much.
    Point adjustUIAndMapPos(UILayerModaless* popup, Point wanted);
    /// The ring that fills under a finger which holds a thing, and then leads to move mode.
    void showMapObjectEditProgress(PlacedObject* object);
    bool isMapObjectEditProgressShowing() const;
    void hideMapObjectEditProgress();
    /// The bar with the buttons for a thing in move mode. There is one thing at a time.
    void openMapObjectEditUI(PlacedObject* object);
    /// With scroll, the map brings the thing out from under the HUD.
    void moveMapObjectEditUI(PlacedObject* object, bool scroll);
    void closeMapObjectEditUI();
    bool isMapObjectEditUIVisible() const;
    bool isMapObjectEditUIFocused() const;
    /// What the player holds in his hand goes back to its place.
    void cancelMove();

    // --- Loading screen, waiting overlay and messages: Modes/StageInterface.cpp ----------------------------
    /// With keepResident, the next loading screen shows the same resident, and this one loses its title. A
    /// journey that begins takes the loading screen over from the one before.
    virtual void showLoading(bool keepResident);
    virtual void setLoadingTitle(const std::string& text);
    virtual void setLoadingPercent(int percent);
    virtual void hideLoading(bool destroy);
    /// The place stands: the loading screen counts to its end and goes, unless another journey begins before.
    void finishLoading();
    virtual bool isLoading();
    /// For a request to the game server. Whatever becomes of that, the overlay goes once none is under way.
    virtual void showPacketLoading();
    /// For a wait on somebody else, such as the platform. It stays until it is hidden.
    void holdPacketLoading();
    virtual void hidePacketLoading();
    virtual bool isPacketLoadingVisible() { return m_packetLoadingLayer; }
    /// A font size of 0 leaves the box its own.
    virtual void showMessage(const std::string& text, int type, float fontSize);
    void showInfoMessage(const std::string& text);
    virtual void showDownloadSize();

    // --- From the login to the mode, each step polled until its work is done -------------------------------
    virtual bool onUserLoggedIn();
    virtual bool onLangSelected();
    virtual bool onDdrInitialized();
    virtual bool onDdrDownloaded();
    /// Here the mode goes on by itself.
    virtual void onDdrExtracted() {}
    virtual void onGetTutorial() {}

    // --- Away, back and the end: Modes/StageLifecycle.cpp --------------------------------------------------
    virtual void onEnterBackground() {}
    virtual void onEnterForeground(double secondsAway);
    void onKeyReleased(Key key) override;
    /// Leaves an empty stage that the next place can fill.
    virtual void clear();
    void clearOnRelogin();
    virtual void shutDown();
    void msgAndRestart(const std::string& message, const std::string& log) override;
    virtual void logAndRestart(const std::string& clientMessage, const std::string& serverMessage);

    // --- What each mode supplies ---------------------------------------------------------------------------
    virtual void refreshGemShopUI(bool loaded) = 0;
    virtual void openInsufficientDiaUI() = 0;
    virtual void refreshHUD(bool skipCounting) = 0;
    virtual void refreshShop(bool refreshList) = 0;
    virtual void refreshBanner() = 0;
    virtual void openSiloExpandUI() {}
    virtual void openBarnExpandUI() {}
    virtual void showGuestBookNew(bool) {}
    virtual void refreshGuestBookNewTap() {}
    virtual void showAchieveNew(bool) {}
    virtual void showEventBoardNotice(const std::string&) {}
    virtual void uninitTutorial() {}

    /// How a prize flies to where this mode counts it, or to its mailbox; none for what nobody sees. It lacks
    /// only its load and its start: Inventory/award.h.
    virtual std::optional<Flight> wayOf(const Reward& prize, bool byMail);

    // --- Notices, things that fly and sink, reports: Modes/StageEffects.cpp --------------------------------
    /// One after the other.
    void showAchieveNotice(AchieveInfo* achievement, int step);
    void onEndAchieveNotice(AchieveInfo* achievement);
    /// What was spent sinks into its place.
    void showInput(Point at, Item* item, int count, float wait);
    void showInput(Point at, CURRENCY_TYPE currency, int amount, float wait);
    /// Credits what an event gives, and lets it fly.
    void showEventItemOutput(Point at, const std::string& type, int id, int count, float wait);
    /// In no parent yet. Player::of() runs its sequences.
    static Ref<Layer> getAnimationLayerFromUIFile(const std::string& file);

    /// Shows the portraits that have come since the last call.
    void updatePortrait();
    static inline std::atomic<bool> g_refreshPortraitFlag = false;            ///< any thread may set it
    static inline auto& g_portraitSection = classWide<std::array<bool, 9>>(); ///< each screen clears its own

    virtual void openLoginUI();
    virtual void closeLoginUI();
    virtual void sendUserInfo();
    virtual void flushCustomEvent();

protected:
    // --- What follows in a mode ----------------------------------------------------------------------------
    /// The screen is the current one now.
    virtual void onScreenOpened(UILayer*) {}
    virtual void onScreenClosed(UILayer*, bool /*wasCurrent*/) {}
    /// New portraits have come: the open screens show them, and so does the HUD.
    virtual void refreshPortraits();
    /// The player moves a thing, or has finished: the HUD rests meanwhile.
    virtual void onMoving(bool /*isMoving*/) {}
    /// All screens have closed. What the mode knows of the place goes too.
    virtual void forget() {}

    /// For what is built with the HUD and waits hidden. Null is a failure.
    void addPopup(Node* popup, int z, const char* failure, int tag = stageTag::kPopup);
    void addGauge(Node* gauge, const char* failure);
    /// The icon sinks into a place and fades.
    static void sink(Picture* icon, const std::string& file, Point into, float wait, Action atLast);
    LoadingLayer* loadingLayer() const { return m_loadingLayer; }
    /// Each mode may have a look of its own.
    virtual Ref<LoadingLayer> makeLoadingLayer();
    /// Calls the step in the next frame, or after a while; modes may have overridden it.
    template <class Mode, class Answer>
    void continueWith(Answer (Mode::*step)(), float seconds = 0)
    {
        run(sequence({delay(seconds), call([this, step] { (static_cast<Mode*>(this)->*step)(); })}));
    }

    Ref<UILayer> m_curUI;

private:
    using States = std::map<std::type_index, std::shared_ptr<void>>;
    template <class State>
    static State& stateIn(States& states)
    {
        std::shared_ptr<void>& state = states[typeid(State)];
        if (!state)
            state = std::make_shared<State>();
        return *static_cast<State*>(state.get());
    }

    /// Null where nothing is moved.
    MapView* shownMap();
    /// They close in the next step. One that is opened again before that stays.
    void closeSoon(UILayer* screen);
    void openOrWithdraw(UILayer* screen);
    void takeDownScreens();
    void sinkWithCount(const std::string& icon, int count, Point into, float wait);
    void useExtractedFiles();
    void restart(const std::string& message);

    Ref<LoadingLayer> m_loadingLayer;
    Ref<PacketLoadingLayer> m_packetLoadingLayer;
    bool m_ddrExtractPending = false;   ///< the extraction took longer than one look
    bool m_refreshLoadingLayer = false; ///< the loading screen is older than the files it was built from
    std::set<TouchLock> m_touchLocks;
    Point m_touchedTilePos;
    States m_placeStates;
    States m_stageStates;
};
