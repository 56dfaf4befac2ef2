// The stage: gems.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::openGemShopUI()
{
    PENDING("gem shop: Stage::openGemShopUI");
}

void Stage::refreshGemShopUI(bool)
{
    PENDING("gem shop: Stage::refreshGemShopUI");
}

void Stage::openInsufficientDiaUI()
{
    PENDING("gem shop: Stage::openInsufficientDiaUI");
}

void Stage::openTargetPackageBuyUI()
{
    PENDING("gem shop: Stage::openTargetPackageBuyUI");
}

void Stage::doPurchaseTargetPackage()
{
    PENDING("gem shop: Stage::doPurchaseTargetPackage");
}
