// The sync link: a friend has healed a tree of the farm on screen.
#include "Comm/SslComm.h"

#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Map/MapLayer.h"

void SslComm::processObjectTreeHelp(const Json::Value& data)
{
    Stage* stage = Stage::g_stage;
    if (!stage || !stage->mapLayer())
        return;
    for (const Json::Value& entry : json::list(data, "result_list")) {
        MapObject* object = stage->mapLayer()->getMapObject(json::integer(entry, "client_action_id"));
        if (auto* tree = dynamic_cast<FruitTree*>(object); tree && tree->isWaitingForHelp()) {
            tree->deserialize(entry);
            tree->showHelperUI();
        }
        stage->refreshHelp();
        disconnectForTreeHelp();
    }
}
