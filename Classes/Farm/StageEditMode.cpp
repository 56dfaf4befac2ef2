// The stage as the developers' farm tool: a farm is kept in a file, and labels tell where the camera is.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/FileMgr.h"
#include "Map/MapLayer.h"
#include "engine/Json.h"
#include "engine/Label.h"
#include "engine/Picture.h"
#include "engine/View.h"

namespace {

// saveLocal writes this file and loadLocal reads it back, so both must name the same one.
constexpr const char* kSaveFile = "save_data.txt";
constexpr float kReadoutSeconds = 0.5f;
constexpr float kReadoutX = 240;
constexpr float kReadoutFontSize = 12;

/// They hang on the map layer, and go with it.
struct Readouts
{
    // Held weakly, since the map layer owns the labels: once the map is gone, the tests in
    // onEditMode and refreshMapPos find no label instead of a dangling one.
    Weak<Label> camera, map, zoom;
};

Point screenMiddle()
{
    return {View::designSize().width / 2, View::designSize().height / 2};
}

Label* addReadout(MapLayer& map, const char* text, float y)
{
    const auto label = make<Label>(text, "Helvetica", kReadoutFontSize);
    label->setOutline({0, 0, 0}, 1);
    label->setPosition(kReadoutX, y);
    map.addChild(label);
    return label;
}

std::string placeText(const char* title, Point place)
{
    return make_string::format("%s x:%0.2f, y:%.2f", title, double{place.x}, double{place.y});
}

} // namespace

void Stage::saveLocal()
{
    Json::Value save;
    // A reference into save, so what is written through it lands under "root", the key loadLocal
    // looks for.
    Json::Value& root = save["root"];
    EnvMgr::instance()->serialize(root);
    root["user_id"] = EnvMgr::instance()->userId;
    if (MapLayer* map = expectMap())
        map->serialize(root);
    FileMgr::instance()->saveFile(kSaveFile, save.toStyledString());
}

void Stage::loadLocal()
{
    // Set before the file is read, so the edit mode is on even when the file is empty or cannot be
    // parsed.
    EnvMgr::instance()->setEditMode(true);
    const std::string text = FileMgr::instance()->loadFile(kSaveFile);
    if (text.empty())
        return;
    Json::Value save;
    if (!json::parseRelaxed(text, save) || !save.isObject() || !save["root"].isObject())
        return logAssert("Data is incorrect.");

    // The old farm is cleared only once the text has parsed and has its "root" object. Bad data
    // leaves the stage as it was.
    clear();
    if (MapLayer* map = expectMap())
        map->deserialize(save["root"]);
    // Must come before onGetUserHome, which asks EnvMgr whose farm this is and prepares the stage
    // accordingly.
    EnvMgr::instance()->deserialize(save["root"]);
    onUserLoggedIn();
    onGetUserHome();
    onEditMode();
}

void Stage::onEditMode()
{
    Readouts& readouts = stageState<Readouts>();
    // onGetUserHome calls this too in edit mode. A second call for the same map finds its camera
    // label and adds nothing, while a new map gets its own labels and cross hair.
    if (MapLayer* map = m_mapLayer; map && (!readouts.camera || readouts.camera->parent() != map)) {
        readouts = {addReadout(*map, "Camera x:0, y:0", 12), addReadout(*map, "Map x:0, y:0", 30),
                    addReadout(*map, "Zoom:0", 48)};
        const auto crossHair = make<Picture>("cross_hair.png");
        crossHair->setPosition(screenMiddle());
        map->addChild(crossHair);
    }
    schedule("refreshMapPos", every(kReadoutSeconds), [this](float) { refreshMapPos(); });
}

void Stage::refreshMapPos()
{
    const Readouts& readouts = stageState<Readouts>();
    if (!m_mapLayer || !readouts.camera)
        return;
    readouts.camera->setString(placeText("Camera", m_mapLayer->getMapPosition()));
    // The map point under the middle of the design screen, the same point the cross hair was
    // placed at.
    readouts.map->setString(placeText("Map", m_mapLayer->convertToMapSpace(screenMiddle())));
    readouts.zoom->setString(make_string::format("Zoom:%0.2f", double{m_mapLayer->getMapScale()}));
}
