// The application: what the store reports.
#include "Shell/GameApp.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "GemShop/purchase.h"
#include "Modes/StageInterface.h"
#include "engine/Scene.h"

namespace {

// True only with a running scene, a stage and a user id of at least 1. The callers use the stage
// without a test of their own.
bool isPlaying(const char* operation)
{
    if (!Scene::running()) {
        ScreenLog::instance()->log(kLogError, "RunningScene is nullptr in GameApp::%s.", operation);
        return false;
    }
    return StageInterface::m_instance && EnvMgr::instance()->userId >= 1;
}

} // namespace

void GameApp::shopProductList()
{
    if (isPlaying(__func__))
        StageInterface::m_instance->refreshGemShopUI(false);
}

void GameApp::shopProductPurchased(bool success, const std::string& productId)
{
    // A report that arrives outside play ends here: the purchase is neither completed nor failed.
    if (!isPlaying(__func__))
        return;
    if (success)
        purchase::complete(productId);
    else
        purchase::fail();
}
