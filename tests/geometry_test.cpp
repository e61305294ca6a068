#include "engine/draw/geometry.h"

#include <gtest/gtest.h>

TEST(Geometry, TheInverseLeadsBack) {
  const Matrix m = Matrix::Move(30, -4) * Matrix::Turn(33) * Matrix::Scale(2, -0.5f);
  const Point back = m.Inverse()(m({12, 7}));
  EXPECT_NEAR(back.X, 12, 1e-3);
  EXPECT_NEAR(back.Y, 7, 1e-3);
}
