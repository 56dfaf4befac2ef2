// The player chooses his portrait.
#include "Base/EnvMgr.h"
#include "Social/PortraitMgr.h"
#include "engine/Picture.h"
#include "engine/Texture.h"
#include "tests/FarmTest.h"

namespace {

// Adds nothing to FarmTest; it gives these tests a suite name of their own.
class PortraitEditTest : public FarmTest
{
};

TEST_F(PortraitEditTest, APickIsSentAndWithoutOneNothingChanges)
{
    phone.setFirstFarm("grown");
    enterFarm();
    const std::string before = EnvMgr::instance()->myImageUrl;
    tap("profile_btn");
    tap("btn_picture_edit");
    tap("ok_btn");
    EXPECT_EQ(EnvMgr::instance()->myImageUrl, before);

    tap("btn_picture_edit");
    tap("portrait_3");
    tap("ok_btn");
    EXPECT_EQ(EnvMgr::instance()->myImageUrl, "img_3");
    // The choice has to reach the server before the restart, after which the address can no longer
    // come from memory.
    settle();
    restart();
    EXPECT_EQ(EnvMgr::instance()->myImageUrl, "img_3");
}

TEST_F(PortraitEditTest, TheFaceBesideTheLevelIsThePlayersOnEveryFarm)
{
    phone.setFirstFarm("grown");
    enterFarm();
    // Looks the node up anew at each call, so that it reads the stage standing at that moment.
    const auto face = [] { return static_cast<Picture*>(node("portrait"))->texture()->name(); };
    const std::string own = face();
    // If his own face were the default picture, the comparison on the other farm would prove
    // nothing.
    EXPECT_NE(own, PortraitMgr::kDefault);
    play("house 203\n until to_home 5\n tap to_home\n wait 0.5\n tap yes\n until other_farm_name 20");
    EXPECT_EQ(face(), own) << "this stage has never shown his own farm";
}

} // namespace
