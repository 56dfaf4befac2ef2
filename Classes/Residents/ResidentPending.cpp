// What the residents' headers declare, until the sources that they name are there.
#include "Buildings/WorkerBuilding.h"
#include "Comm/Comm.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "engine/Log.h"

// Adds nothing to ObjectBalloon, but makes the name a complete type for the definitions below.
class ResidentTimeBonus : public ObjectBalloon
{
};

#pragma GCC diagnostic ignored "-Wunused-parameter"
Resident::Resident() = default;
Resident::~Resident() = default;
ResidentMgr::ResidentMgr() = default;
ResidentMgr::~ResidentMgr() = default;
// The holder keeps what it has, and the caller gets null in place of a figure. The empty braces
// stand for the zero value of the return type: null here, false or 0 in functions further down.
Resident* Resident::showIn(Node* holder, const ResidentInfo& kind, Point feet)
{
    PENDING("residents: Resident::showIn");
    return {};
}
// The parameter has no name because it is not used. The answer is false whatever node is given.
bool Resident::initWithTopNode(Node*)
{
    PENDING("residents: Resident::initWithTopNode");
    return {};
}
void Resident::onExit()
{
    PENDING("residents: Resident::onExit");
    // The base class must hear of the exit whatever is done here before, or Actor would miss its
    // own part of leaving the scene.
    Actor::onExit();
}
void Resident::setSchedule(bool on)
{
    PENDING("residents: Resident::setSchedule");
}
// Null for every resident, so the result has to be tested before anything is read through it.
ResidentInfo* Resident::info() const
{
    PENDING("residents: Resident::info");
    return {};
}
// Null reads as being out of work: code that asks this way neither retimes a building nor holds
// him back from a place in the house.
WorkerBuilding* Resident::workerBuilding() const
{
    PENDING("residents: Resident::workerBuilding");
    return {};
}
void Resident::setWorkerBuilding(WorkerBuilding* building)
{
    PENDING("residents: Resident::setWorkerBuilding");
}
// This and the other animate methods down to animateDisplayGet() take no arguments and return
// nothing, so a caller learns nothing about whether an animation has begun.
void Resident::animateOpen()
{
    PENDING("residents: Resident::animateOpen");
}
void Resident::animateIdle()
{
    PENDING("residents: Resident::animateIdle");
}
void Resident::animateClick()
{
    PENDING("residents: Resident::animateClick");
}
void Resident::animateClickFast()
{
    PENDING("residents: Resident::animateClickFast");
}
void Resident::animateClickToIdle()
{
    PENDING("residents: Resident::animateClickToIdle");
}
void Resident::animateJump()
{
    PENDING("residents: Resident::animateJump");
}
void Resident::animateJumpFast()
{
    PENDING("residents: Resident::animateJumpFast");
}
void Resident::animateWalk()
{
    PENDING("residents: Resident::animateWalk");
}
void Resident::animateDisplay()
{
    PENDING("residents: Resident::animateDisplay");
}
void Resident::animateDisplayGet()
{
    PENDING("residents: Resident::animateDisplayGet");
}
void Resident::startMoving()
{
    PENDING("residents: Resident::startMoving");
}
void Resident::stopMoving()
{
    PENDING("residents: Resident::stopMoving");
}
void Resident::resumeMoving()
{
    PENDING("residents: Resident::resumeMoving");
}
void Resident::moveToRandomPos()
{
    PENDING("residents: Resident::moveToRandomPos");
}
// The path comes by reference and is not kept, so the caller's list may go as soon as the call
// returns.
void Resident::moveTo(const TileList& path, float delay, float rest, bool talk)
{
    PENDING("residents: Resident::moveTo");
}
void Resident::moveTo(int tileX, int tileY)
{
    PENDING("residents: Resident::moveTo");
}
// The tile is not stored, so getTilePosition() does not give it back. Callers use the two as a
// pair: (0, 0) is set for one who goes into store, and is later read as standing nowhere.
void Resident::setPositionWithTile(int x, int y)
{
    PENDING("residents: Resident::setPositionWithTile");
}
// The answer does not depend on the resident. Code that wants both coordinates above 0 takes an
// origin for no tile at all and looks for another.
Point Resident::getTilePosition() const
{
    PENDING("residents: Resident::getTilePosition");
    return {};
}
void Resident::updatePos(float seconds)
{
    PENDING("residents: Resident::updatePos");
}
void Resident::joinTrainPlay(Resident* ahead)
{
    PENDING("residents: Resident::joinTrainPlay");
}
// Called for whoever goes back into store, without asking first whether he walks in a row, so it
// has to accept one who does not.
void Resident::cutTrainPlay()
{
    PENDING("residents: Resident::cutTrainPlay");
}
void Resident::dismissTrainPlay()
{
    PENDING("residents: Resident::dismissTrainPlay");
}
void Resident::animateLine()
{
    PENDING("residents: Resident::animateLine");
}
// False comes with a path that is left just as the caller passed it, so the list says nothing
// about a place in the row.
bool Resident::setLinePos(int count, Point tile, IsometricMapUtil::DIRECTION direction, TileList& path)
{
    PENDING("residents: Resident::setLinePos");
    return {};
}
// False for every point, so no touch finds a resident by this test.
bool Resident::isSelected(Point world)
{
    PENDING("residents: Resident::isSelected");
    return {};
}
// The three touch methods answer false wherever the touch lies, and keep nothing from one to the
// next.
bool Resident::pbTouchBegan(Touch* touch)
{
    PENDING("residents: Resident::pbTouchBegan");
    return {};
}
bool Resident::pbTouchMoved(Touch* touch)
{
    PENDING("residents: Resident::pbTouchMoved");
    return {};
}
bool Resident::pbTouchEnded(Touch* touch)
{
    PENDING("residents: Resident::pbTouchEnded");
    return {};
}
// False whatever the delay, and the resident's state is left as it was.
bool Resident::sayHello(float delay, bool appear)
{
    PENDING("residents: Resident::sayHello");
    return {};
}
const std::string& Resident::getCurrentTalk() const
{
    PENDING("residents: Resident::getCurrentTalk");
    // The function returns a reference, so the string must outlive the call; a plain local would
    // be gone before the caller could read it. All residents share this one, which is why it is
    // const.
    static const std::string none;
    return none;
}
void Resident::showTalkbox()
{
    PENDING("residents: Resident::showTalkbox");
}
void Resident::hideTalkbox()
{
    PENDING("residents: Resident::hideTalkbox");
}
// False fits showTalkbox(), which opens no box here.
bool Resident::isTalking() const
{
    PENDING("residents: Resident::isTalking");
    return {};
}
int Resident::checkTouchVoiceCount()
{
    PENDING("residents: Resident::checkTouchVoiceCount");
    return {};
}
void Resident::showTimeBonusMark()
{
    PENDING("residents: Resident::showTimeBonusMark");
}
void Resident::hideTimeBonusMark()
{
    PENDING("residents: Resident::hideTimeBonusMark");
}
void Resident::setBuildingFlip(bool flipped)
{
    PENDING("residents: Resident::setBuildingFlip");
}
void Resident::showReward()
{
    PENDING("residents: Resident::showReward");
}
void Resident::claim()
{
    PENDING("residents: Resident::claim");
}
// False means that nothing was claimed, and the reward in the record stays as it is. The same
// holds for claimEventReward() and claimVisitReward().
bool Resident::claimReward()
{
    PENDING("residents: Resident::claimReward");
    return {};
}
bool Resident::claimEventReward()
{
    PENDING("residents: Resident::claimEventReward");
    return {};
}
void Resident::resetReward()
{
    PENDING("residents: Resident::resetReward");
}
// The flag makes no difference: neither value brings a new reward.
void Resident::resetEventReward(bool regenerate)
{
    PENDING("residents: Resident::resetEventReward");
}
void Resident::clearReward()
{
    PENDING("residents: Resident::clearReward");
}
void Resident::showVisitReward()
{
    PENDING("residents: Resident::showVisitReward");
}
bool Resident::claimVisitReward()
{
    PENDING("residents: Resident::claimVisitReward");
    return {};
}
void Resident::resetVisitReward()
{
    PENDING("residents: Resident::resetVisitReward");
}
// Null is also the answer for a kind that the player does not have, so callers must be ready for
// it in any case.
Resident* ResidentMgr::getResidentFromId(int residentId) const
{
    PENDING("residents: ResidentMgr::getResidentFromId");
    return {};
}
Resident* ResidentMgr::getResidentFromSlot(int slot) const
{
    PENDING("residents: ResidentMgr::getResidentFromSlot");
    return {};
}
// Null at every index, the first included, so a loop that runs until null ends at once.
Resident* ResidentMgr::getResidentFromIndex(int index) const
{
    PENDING("residents: ResidentMgr::getResidentFromIndex");
    return {};
}
Resident* ResidentMgr::getUndisposedFromIndex(int index) const
{
    PENDING("residents: ResidentMgr::getUndisposedFromIndex");
    return {};
}
// 0 is what a caller also gets for a kind that the player lacks, so it is no proof that a record
// exists.
int ResidentMgr::getResidentLevel(int residentId) const
{
    PENDING("residents: ResidentMgr::getResidentLevel");
    return {};
}
bool ResidentMgr::isMaxLevel(int residentId) const
{
    PENDING("residents: ResidentMgr::isMaxLevel");
    return {};
}
bool ResidentMgr::existNewResident() const
{
    PENDING("residents: ResidentMgr::existNewResident");
    return {};
}
// ResidentPicker::onClosed() calls this whether or not anybody was new, so a call with nothing to
// clear is ordinary.
void ResidentMgr::cleanNewFlag()
{
    PENDING("residents: ResidentMgr::cleanNewFlag");
}
// Null also stands for an unknown kind. Grade, slot and levelUpExp are neighbours of the same
// type, so a call that mixes up their order still compiles.
Resident* ResidentMgr::addResident(int residentId, std::int64_t regTime, int grade, int slot, int levelUpExp,
                                   int tileX, int tileY)
{
    PENDING("residents: ResidentMgr::addResident");
    return {};
}
// False is the answer for a refusal too: the resident is not placed and no message goes out.
bool ResidentMgr::pollResident(Resident* resident, bool byUser)
{
    PENDING("residents: ResidentMgr::pollResident");
    return {};
}
bool ResidentMgr::keepResident(Resident* resident)
{
    PENDING("residents: ResidentMgr::keepResident");
    return {};
}
void ResidentMgr::clearAll()
{
    PENDING("residents: ResidentMgr::clearAll");
}
// With 0 slots a loop over the places has no rounds, and a division by the count needs a test
// first.
int ResidentMgr::getSlotCount() const
{
    PENDING("residents: ResidentMgr::getSlotCount");
    return {};
}
bool ResidentMgr::isSlotExpandable() const
{
    PENDING("residents: ResidentMgr::isSlotExpandable");
    return {};
}
// Neither the present reward nor the previous one changes, and the reference is not kept.
void ResidentMgr::setReward(Resident* resident, const AutoGenReward& reward)
{
    PENDING("residents: ResidentMgr::setReward");
}
void ResidentMgr::setEventReward(Resident* resident, const AutoGenReward& reward)
{
    PENDING("residents: ResidentMgr::setEventReward");
}
void ResidentMgr::eventRewardEventEnd()
{
    PENDING("residents: ResidentMgr::eventRewardEventEnd");
}
void ResidentMgr::introduceResidents(bool oneByOne)
{
    PENDING("residents: ResidentMgr::introduceResidents");
}
void ResidentMgr::startTrainPlayCheck()
{
    PENDING("residents: ResidentMgr::startTrainPlayCheck");
}
void ResidentMgr::stopTrainPlayCheck()
{
    PENDING("residents: ResidentMgr::stopTrainPlayCheck");
}
void ResidentMgr::trainPlayCheck()
{
    PENDING("residents: ResidentMgr::trainPlayCheck");
}
// Nobody is sent anywhere, and the tiles are only borrowed for the call.
void ResidentMgr::makeLine(int leaderId, const TileList& tiles)
{
    PENDING("residents: ResidentMgr::makeLine");
}
void ResidentMgr::setVisitRewardInfo(int pointsToday, const std::string& resetDate)
{
    PENDING("residents: ResidentMgr::setVisitRewardInfo");
}
void ResidentMgr::showVisitReward()
{
    PENDING("residents: ResidentMgr::showVisitReward");
}
void ResidentMgr::hideAllVisitReward()
{
    PENDING("residents: ResidentMgr::hideAllVisitReward");
}
void ResidentMgr::onGetVisitReward()
{
    PENDING("residents: ResidentMgr::onGetVisitReward");
}

// The comma runs the notice first and then yields false, which works only while PENDING is an
// expression and not a block. The two functions below are built alike.
bool Comm::buildingResidentSlotUpgradeCost(std::int64_t)
{
    return PENDING("residents: Comm::buildingResidentSlotUpgradeCost"), false;
}

// The parameters go without names, so only their types tell them apart: the int comes first, then
// the 64-bit number.
bool Comm::buildingResidentPoll(int, std::int64_t)
{
    return PENDING("residents: Comm::buildingResidentPoll"), false;
}

bool Comm::buildingResidentKeep(int, std::int64_t)
{
    return PENDING("residents: Comm::buildingResidentKeep"), false;
}
