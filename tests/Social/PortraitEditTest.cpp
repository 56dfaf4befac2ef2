// The player chooses his portrait.
#include "Base/EnvMgr.h"
#include "tests/FarmTest.h"

namespace {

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
    settle();
    restart();
    EXPECT_EQ(EnvMgr::instance()->myImageUrl, "img_3");
}

} // namespace
