// The game ends in the middle of something.
#include "Comm/Comm.h"
#include "Comm/CommSend.h"
#include "tests/FarmTest.h"

#include <chrono>

namespace {

using QuitTest = FarmTest;

TEST_F(QuitTest, WhatWaitsIsStillSent)
{
    enterFarm();
    // The opposite of the present value, so that finding it later proves that the change arrived.
    const bool wanted = !EnvMgr::instance()->linkMessage;
    sendFarmAction("user_link_message_set", listOf("link_message_list", wanted), false);
    // The game ends right after the action was handed over, with no time to send it in between.
    phone.endGame();
    enterFarm();
    EXPECT_EQ(EnvMgr::instance()->linkMessage, wanted);
}

TEST_F(QuitTest, AServerThatDoesNotAnswerIsNotWaitedFor)
{
    constexpr std::chrono::seconds kLate(60);
    enterFarm();
    server().spoilNext({.lateSeconds = kLate.count()});
    Comm::instance()->getUserStatus();
    const auto begin = std::chrono::steady_clock::now();
    phone.endGame();
    // Measured in real time: an end that waited for the answer would take about 60 seconds, and 30
    // are allowed.
    EXPECT_LT(std::chrono::steady_clock::now() - begin, kLate / 2);
}

} // namespace
