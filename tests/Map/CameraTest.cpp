/*
 * Moves the map's camera with made-up touches and direct calls and compares where points of the
 * map land on the screen. The fixture starts at a known position, and its helpers feed gestures of
 * one and two fingers straight into the map. Flings, springs, glides and eased zooms go on over
 * later frames, so a test has to let frames pass before it looks at their result. The last suite
 * draws the map on two screen shapes and counts the pixels that it leaves uncovered.
 */
#include "Base/SoundMgr.h"
#include "tests/Map/MapTest.h"

namespace {

constexpr Point kStart{-500, -400};
constexpr Point kMiddle{284, 160};

class MapCameraTest : public MapTest
{
protected:
    MapCameraTest() { map->setMapPosition(kStart); }

    /// One step a frame. The finger rests so many frames before it is lifted.
    void drag(Point step, int steps, int rest = 0)
    {
        const auto touch = make<Touch>(0, kMiddle);
        map->onFingerOneBegan(touch);
        // The frame passes before each move, so without a rest the finger lifts in the same frame
        // as its last move, and its speed is still fresh for a fling.
        for (int i = 0; i < steps; ++i) {
            frames(1);
            touch->moveTo(touch->location() + step);
            map->pbTouchMoved(touch);
        }
        frames(rest);
        map->pbTouchEnded(touch);
    }
    // The first distance of a gesture only sets the measure; the zoom comes from the later ones.
    void spread(Point middle, std::initializer_list<float> distances)
    {
        for (const float distance : distances)
            map->onFingerTwoMoved(make<Touch>(0, middle - Point{distance / 2, 0}),
                                  make<Touch>(1, middle + Point{distance / 2, 0}));
    }
    Point moved() const { return map->getMapPosition() - kStart; }
    float distanceOnScreen(Point mapPoint, Point screen) const
    {
        return map->convertMapPosToLayerPos(mapPoint).distanceTo(screen);
    }
};

TEST_F(MapCameraTest, AFlingCoastsAtALimitedSpeedAndRunsOut)
{
    drag({30, 40}, 2);
    EXPECT_EQ(moved(), Point(60, 80));
    frames(1);
    // The step of 50 is cut to 20 units a frame, (12, 16), and loses a tenth each frame. That
    // makes 18 in the first frame and at most 20 * 0.9 / 0.1 = 180 in all.
    EXPECT_NEAR(moved().distanceTo(Point{60, 80} + Point{12, 16} * 0.9f), 0, 0.01);
    frames(60);
    const Point end = moved();
    EXPECT_NEAR(end.distanceTo({60, 80}), 179, 1);
    frames(5);
    EXPECT_EQ(moved(), end);
}

TEST_F(MapCameraTest, SomeTouchesLeaveTheMapStill)
{
    const auto expectStill = [&](Point where, const char* why) {
        frames(10);
        EXPECT_EQ(moved(), where) << why;
        map->setMapPosition(kStart);
    };
    drag({1, 0}, 2);
    expectStill({}, "a tap that trembles");
    drag({30, 0}, 2, 3);
    expectStill({60, 0}, "a finger that rested");
    // No frame passes between these two gestures, so the map stays at 60 only if the new finger
    // ends the fling.
    drag({30, 0}, 2);
    drag({}, 0);
    expectStill({60, 0}, "a new finger stops the fling");
    map->m_inertiaEnabled = false;
    drag({30, 0}, 2);
    expectStill({60, 0}, "the tutorial has the camera");
    map->m_touchLockCount = 1;
    drag({30, 0}, 2);
    expectStill({}, "under a modal screen");
}

TEST_F(MapCameraTest, APinchKeepsWhatIsBetweenTheFingers)
{
    const Point between{200, 100};
    const Point ground = map->convertToMapSpace(between);
    spread(between, {100, 140});
    EXPECT_FLOAT_EQ(map->getMapScale(), 0.7f);
    EXPECT_LT(distanceOnScreen(ground, between), 0.01);

    map->onFingerTwoEnded();
    // This gesture has a single distance, so 300 changes nothing. With pinching off, the 100 that
    // follows does not shrink the map either.
    spread(between, {300});
    map->m_pinchEnabled = false;
    spread(between, {100});
    EXPECT_FLOAT_EQ(map->getMapScale(), 0.7f);
}

TEST_F(MapCameraTest, FingersThatMeetDivideByNothing)
{
    // The ratios would be 0 / 100, then 0 / 0 and 50 / 0. The zoom has to stop at its lower end
    // and stay there, and a position that had become NaN would not equal itself below.
    spread(kMiddle, {100, 0, 0, 50});
    EXPECT_FLOAT_EQ(map->getMapScale(), 0.24f);
    EXPECT_EQ(map->getLimitedPos(map->getMapPosition()), map->getMapPosition());
}

TEST_F(MapCameraTest, TheZoomSpringsBackFromBothEnds)
{
    // From 0.5, four times the distance would give 2, and a hundredth of it 0.005. A pinch is held
    // within 0.24 to 1, and letting go brings the zoom back to 0.8 or 0.26.
    const struct
    {
        float distance, pinched, soonAfter, rest;
    } cases[] = {{400, 1, 0.925f, 0.8f}, {1, 0.24f, 0.248f, 0.26f}};
    for (const auto& [distance, pinched, soonAfter, rest] : cases) {
        map->setZoom(0.5f);
        spread(kMiddle, {100, distance});
        EXPECT_FLOAT_EQ(map->getMapScale(), pinched);
        map->onFingerTwoEnded();
        Engine::run(0.1);
        EXPECT_NEAR(map->getMapScale(), soonAfter, 0.001);
        frames(30);
        EXPECT_EQ(map->getMapScale(), rest);
    }
}

TEST_F(MapCameraTest, ASpringGivesWayToFingersAndToTheGame)
{
    spread(kMiddle, {100, 400});
    map->onFingerTwoEnded();
    spread(kMiddle, {100});
    frames(30);
    EXPECT_EQ(map->getMapScale(), 1);
    map->onFingerTwoEnded();
    // The spring that has just begun would carry the zoom to 0.8, so setting a zoom has to end it.
    map->setZoom(0.5f);
    frames(30);
    EXPECT_EQ(map->getMapScale(), 0.5f);
}

TEST_F(MapCameraTest, TheSoundsFollowTheZoom)
{
    // The expected volumes fit (zoom - 0.1) / 0.9 with a floor of 0.2: a zoom of 0.5 gives 0.444,
    // while 0.24 would give only 0.156.
    for (const auto& [asked, zoom, volume] :
         {std::tuple{2.f, 1.f, 1.f}, {0.1f, 0.24f, 0.2f}, {0.5f, 0.5f, 0.44444445f}}) {
        map->setZoom(asked);
        EXPECT_EQ(map->getMapScale(), zoom);
        EXPECT_FLOAT_EQ(SoundMgr::instance()->mapEffVolume(), volume);
    }
}

TEST_F(MapCameraTest, AGlideArrivesInItsTimeAndNothingElseMovesTheMapMeanwhile)
{
    const Point target{500, 50}, offset{30, 20};
    const Point ground = map->convertToMapSpace(target);
    drag({30, 0}, 1);
    map->setMapPosition(kStart);
    map->centerToNode(target, offset, 0, 1);
    Engine::run(0.5);
    EXPECT_TRUE(map->isCameraMoving());
    EXPECT_NEAR(distanceOnScreen(ground, (target + kMiddle + offset) / 2), 0, 8);
    EXPECT_EQ(map->scrollMap({50, 50}), Point());
    Engine::run(0.5);
    EXPECT_FALSE(map->isCameraMoving());
    EXPECT_TRUE(map->m_inertiaEnabled);
    EXPECT_LT(distanceOnScreen(ground, kMiddle + offset), 0.1);
}

TEST_F(MapCameraTest, TheCameraJumpsToTheHouse)
{
    map->setMapPosToHouse();
    EXPECT_EQ(moved(), Point()) << "there is none";
    MapObject* house = put(kHouse, meadowTile(30, 20));
    // The drag leaves a fling behind, which must not carry the house off its place in the frames
    // after the jump.
    drag({30, 0}, 2);
    map->setMapPosToHouse();
    frames(5);
    EXPECT_LT(distanceOnScreen(house->position(), kMiddle + Point{30, 20}), 0.01);
}

TEST_F(MapCameraTest, AScrollEndsWhereItSaid)
{
    map->scrollMap({-90, 0});
    frames(5);
    const Point target = map->scrollMap({0, 5000});
    // The result is the target after limiting; the plain sum would be -400 + 5000 = 4600.
    EXPECT_EQ(target.y, -16);
    frames(120);
    EXPECT_NEAR(map->getMapPosition().distanceTo(target), 0, 0.01);
}

TEST_F(MapCameraTest, EasedZoomsKeepTheMiddleOfTheScreen)
{
    const Point ground = map->convertToMapSpace(kMiddle);
    map->easeZoom(EASE_TYPE(12), 0.1f, 0.9f, 2);
    frames(10);
    EXPECT_EQ(map->getMapScale(), 0.5f);
    map->easeZoom(EASE_IN, 1, 3, 2);
    frames(16);
    // Half of the 1 s at rate 2 gives 0.5 + 0.5 * 0.25 = 0.625. The 3 is cut to 1 beforehand,
    // since easing towards 3 would already stand at 1.125.
    EXPECT_NEAR(map->getMapScale(), 0.625, 0.01);
    EXPECT_LT(distanceOnScreen(ground, kMiddle), 0.1);
    frames(31);
    EXPECT_FLOAT_EQ(map->getMapScale(), 1);

    map->m_defaultZooming = true;
    map->defaultZooming(0);
    Engine::run(7);
    EXPECT_EQ(map->getMapScale(), 0.5f);
    EXPECT_FALSE(map->m_defaultZooming);
    EXPECT_LT(distanceOnScreen(ground, kMiddle), 0.5);
}

class MapFillsTest : public MapTest, public testing::WithParamInterface<Size>
{
protected:
    MapFillsTest() : MapTest(GetParam()) {}
};

TEST_P(MapFillsTest, NothingButMapShowsInAnyCornerAtAnyZoom)
{
    const Color behind{255, 0, 255, 255};
    View::setClearColor(behind);
    for (const float zoom : {0.24f, 0.37f, 1.f})
        for (const Point corner : {Point{1, 1}, Point{-1, 1}, Point{1, -1}, Point{-1, -1}}) {
            // The zoom is set first because the limits of the position depend on it. The position
            // asked for lies far past the edges, so the map stops in its corner.
            map->setZoom(zoom);
            map->setMapPosition(corner * 10'000);
            const Image picture = surface->picture();
            int gaps = 0;
            for (int y = 0; y < picture.height; ++y)
                for (int x = 0; x < picture.width; ++x)
                    gaps += picture.at(x, y).g < 40 && picture.at(x, y).b > 200;
            EXPECT_EQ(gaps, 0) << zoom << " at " << testing::PrintToString(corner);
        }
}
INSTANTIATE_TEST_SUITE_P(Screens, MapFillsTest, testing::Values(Size{480, 360}, Size{746, 320}));

} // namespace
