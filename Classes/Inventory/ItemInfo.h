// The balloons that name what the player's finger rests on. Whoever opens one also places it, around its
// middle, and removes it when the touch ends; they take no touches.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>
#include <vector>

struct Reward;

/// A name, a description, and how long the thing takes to make.
class ItemInfo : public Layer
{
public:
    static Ref<ItemInfo> createFromUIFile();
    /// When the point of the world is on the icon, a balloon beside it names the thing until hide(). All
    /// three are about the screen's child with the tag 100.
    static bool showIfTouched(Node* screen, const Node* icon, int id, Point world);
    /// Over that point of the world, as far as the screen allows.
    static void showAbove(Node* screen, Point world, int id, int percent = 0);
    static void hide(Node* screen);
    /// A make time less so many percent, which stands out when it is shortened.
    static void showTime(Label& label, int seconds, int percent);
    /// The same for any other number on paper that workers have changed.
    static void highlight(Label& label, bool isChanged);
    static constexpr Color kShortenedTime{255, 140, 255, 255};

    /// An item, else an object, else a currency. An item takes so many percent less time.
    void refresh(int id, int percent);
    /// False for an id that names no object.
    bool refreshObject(int id);
    /// Or anything else that the texts know by its number.
    void refreshCurrency(int id);
    void refresh(const std::string& name, const std::string& description);
    void residentRefresh(const std::string& name, const std::string& description);

    Size boardSize() const { return m_board->boundingBox().size; }

private:
    void showTimed(const std::string& name, const std::string& description, int seconds, int percent);

    Named<Label> m_name{this, "name"};
    Named<Label> m_desc{this, "desc"};
    Named<Label> m_residentDesc{this, "desc_resident"};
    Named<Label> m_time{this, "time"};
    Named<Panel> m_board{this, "board"};
};

/// The icons of a list of rewards.
class ItemInfoList : public Layer
{
public:
    static Ref<ItemInfoList> createFromUIFile();
    /// Over that point of the world, until ItemInfo::hide().
    static void showAbove(Node* screen, Point world, const std::vector<std::string>& ids);

    /// Of items and objects, in decimal. The first ten are shown.
    void refresh(const std::vector<std::string>& ids);

private:
    Numbered<Picture, 10> m_icons{this, "icon{n}"};
    Named<Panel> m_board{this, "board"};
};

/// The name and icon of one reward. An id that names nothing leaves it as it is.
class ItemInfoDeco : public Layer
{
public:
    static Ref<ItemInfoDeco> createFromUIFile();
    /// Whether a reward of this type stands somewhere or lives there, and so can be looked at.
    static bool canShow(const std::string& rewardType);
    /// Above the finger, until ItemInfo::hide(). Does nothing for other rewards.
    static void showAbove(Node* screen, Point finger, const std::string& rewardType, int id);
    /// The same over all screens, so that no tab of a window covers it. Null takes it away.
    static void explain(const Reward* reward, Point finger);

    /// Of the farm, else of the house.
    void refreshResident(int id);
    bool refreshObject(int id);
    void refreshHouseResident(int id);
    bool refreshHouseObject(int id);

    Size boardSize() const { return m_board->boundingBox().size; }

private:
    void show(const std::string& name, const std::string& uiFile);

    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
    Named<Panel> m_board{this, "board"};
};
