// The bubble over an object or a walker that shows one picture: a reward, a request, a notice. Its owner
// adds, places and removes it. While it is seen, a tap on it is one on its owner, whatever stands behind it.
#pragma once

#include "Toolkit/readUI.h"
#include "engine/Layer.h"
#include "engine/Picture.h"

#include <string>

class ObjectBalloon : public Layer
{
public:
    /// The root is a T, whatever the file calls it. Null, with an assertion, when the file cannot be read.
    template <class T>
    static Ref<T> createFromUIFile(const std::string& file)
    {
        Ref<T> balloon = readUI<T>(file);
        checkLoaded(balloon);
        return balloon;
    }

    /// Shows the icon of that code. A balloon that is open already does not open again.
    void play(const std::string& baseName);
    /// Shows that picture, and opens in any case.
    void playByImageName(const std::string& imageFile);
    /// With the picture that it has.
    void open();
    /// Whether it has ever been given a picture.
    bool isPlayed() const { return m_isPlayed; }
    void showComplete(bool show);
    bool isSelected(Point world) const;
    /// Whether a tap there answers one of that owner's balloons. Whoever works or lives in it has his own.
    static bool isCallAt(const Node& owner, Point world);
    /// It only tells something, and takes no taps.
    void becomeSilent() { m_isCall = false; }

protected:
    /// A child of the owner, with its tip at that place, and not yet opened. Null when the file cannot be
    /// read; the complaint is traced then.
    template <class T>
    static T* putOver(Node* owner, const std::string& file, Point place, const char* complaint)
    {
        const Ref<T> balloon = createFromUIFile<T>(file);
        return join(balloon, owner, place, complaint) ? balloon.get() : nullptr;
    }

    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_iconComplete{this, "icon_complete", kOptional};

private:
    static void checkLoaded(const ObjectBalloon* balloon);
    static bool join(ObjectBalloon* balloon, Node* owner, Point place, const char* complaint);

    bool m_isPlayed = false;
    bool m_isCall = true;
};

/// Something waits to be taken: a resident's reward, or the next grade of a building. File "resident_reward".
class ResidentReward : public ObjectBalloon
{
public:
    static ResidentReward* over(Node* owner, Point place = {},
                                const char* complaint = "ResidentReward creation failure.")
    {
        return putOver<ResidentReward>(owner, "resident_reward", place, complaint);
    }
};
