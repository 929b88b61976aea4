/*
 * Flies life particles over small boards drawn with letters and checks what they do to dead land.
 * A test draws the board first, since the particles are placed by its cells, then lets game time
 * run and reads the cells, the points or the particle's position.
 */
#include "beings/Component_BurstToTarget.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "tests/board/objects/ObjectFixture.h"

#include <cmath>

namespace game {
namespace {

class LifeParticleTest : public ObjectFixture {
protected:
    static void FreeLife(float strength) {
        DrawnObject* particle = DrawnObject::Create("Life_Particle_Dynamic_Root", ItemSource::Untracked);
        particle->SetStrength(strength);
        particle->SetRootPosition(Board::Instance()->GetCell(0, 0)->Center());
    }
};

TEST_F(LifeParticleTest, HealsDeadLandAndWhatIsLeftOverBecomesPoints) {
    const Board& board = Load({{"Ground", {"####"}}, {"Death", {"...2"}}}); // 20 HP, 2 points
    // 15 of the 20 HP are healed, and the 5 that remain are dead level 1. The next 10 use up those
    // 5, and the other 5 become points besides the tile's own 2.
    FreeLife(15);
    Run(6);
    EXPECT_EQ(board.GetCell(3, 0)->DeathComponent()->GetDeadLevel().Level, 1) << "less dead than it was";
    FreeLife(10);
    Run(8);
    EXPECT_FALSE(board.HasDeadCells());
    EXPECT_EQ(Game::CurrentLevel()->Points, 2 + 5);
    EXPECT_TRUE(DrawnObject::All().empty());
}

TEST_F(LifeParticleTest, IsNotHiddenByWhatItFliesPast) {
    const Board& board = Load({{"Ground", {"#", "#", "#", "#"}}, {"Death", {".", ".", ".", "1"}}});
    DrawnObject* particle = DrawnObject::Create("Life_Particle_1_Root", ItemSource::Untracked);
    particle->SetRootPosition(board.GetCell(0, 3)->Center());
    Run(0.7f);
    EXPECT_LT(particle->Y(), board.GetCell(0, 3)->Y() - 0.3f);
    EXPECT_NEAR(particle->Z(), particle->Y(), 1e-4f);
}

TEST_F(LifeParticleTest, DoesNotCircleItsTargetForEver) {
    const Board& board = Load({{"Ground", {"####"}}, {"Death", {"...1"}}});
    DrawnObject* particle = DrawnObject::Create("Life_Particle_5_Root", ItemSource::Untracked);
    auto* burst = particle->Get<Component_BurstToTarget>();
    const float speed = burst->MaxSpeed / std::sqrt(2.f); // to the side and up
    // v * v / a is the radius at which a pull of a keeps speed v on a circle. The offset (r, -r)
    // has that length and is at right angles to the velocity, so a plain pull would circle for
    // ever.
    const float radius = burst->MaxSpeed * burst->MaxSpeed / burst->Acceleration / std::sqrt(2.f);
    burst->BurstVelocityComponentRange = {speed, speed};
    particle->SetRootPosition(board.GetCell(3, 0)->Center() + engine::Vec2{radius, -radius});
    Run(6);
    EXPECT_FALSE(board.HasDeadCells());
}

TEST_F(LifeParticleTest, ItsPictureHealsNothing) {
    const Board& board = Load({{"Ground", {"####"}}, {"Death", {"...1"}}});
    DrawnObject::CreateIcon_ForInWorld("Life_Particle_5_Root", {});
    Run(5);
    EXPECT_TRUE(board.HasDeadCells());
}

} // namespace
} // namespace game
