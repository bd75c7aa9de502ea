#include "presentation/figures/Tesseract.h"
#include "support/Stage.h"

using namespace game;
using namespace UtilsGeom4D;

TEST(Hypercube, IsSeenAndTurnedAsFourDimensionsHaveIt) {
    EXPECT_EQ(Edges().size(), 32);
    EXPECT_EQ(Faces().size(), 24);
    for (const auto& face : Faces())
        for (size_t i = 0; i < 4; ++i)
            EXPECT_TRUE(std::has_single_bit(face[i] ^ face[(i + 1) % 4])) << "a side is no edge";
    Eye eye({0, 0, -5, 0}, {0, 1, 0, 0}, {1, 0, 0, 0});
    EXPECT_EQ(eye.ProjectParallel(Corner(0), 2), Vector3(0.5f, -0.5f, -0.5f));
    EXPECT_EQ(eye.ProjectParallel(Corner(15), 2), Vector3(-0.5f, 0.5f, 0.5f));
    Angles angles{};
    angles[ZW] = angles[XW] = 90;
    EXPECT_LT(glm::distance(Rotation(angles) * Vector4(0, 0, 1, 0), Vector4(1, 0, 0, 0)), 1e-6)
        << "z to w, then w to x";
}

using TurningHypercube = Stage;

TEST_F(TurningHypercube, ComesToRestAsItBegan) {
    auto& tesseract = engine::world().Active().Add("tesseract").Add<Tesseract>();
    tesseract.Reset();
    Angles atRest = tesseract.rotation;
    tesseract.StartSimRotation();
    Pass(4);
    EXPECT_EQ(tesseract.speed[ZW], -240);
    tesseract.StopSimRotation();
    tesseract.Bump();
    Pass(4);
    EXPECT_EQ(tesseract.rotation, atRest);
}
