#include "game/gui/sparks.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"

void Sparks::Fly(Spark spark) {
  if (!spark.Picture) return;
  spark.Age = -spark.Delay;
  _sparks.push_back(std::move(spark));
}

void Sparks::Step(float seconds) {
  for (Spark& spark : _sparks) {
    spark.Age += seconds;
    if (spark.Age < 0) continue;
    spark.At = spark.At + spark.Speed * seconds;
    spark.Speed.Y += spark.Weight * seconds;
    spark.Turn += spark.Spin * seconds;
  }
  std::erase_if(_sparks, [](const Spark& spark) { return spark.Age >= spark.Life; });
}

void Sparks::Draw(Painter& painter) const {
  for (const Spark& spark : _sparks) {
    if (spark.Age < 0) continue;
    const float share = spark.Age / spark.Life, left = 1 - share;
    const float size = std::lerp(spark.From, spark.To, 1 - left * left * left);
    const Point box = spark.Picture->Facts.Size;
    painter.Push(Matrix::Move(spark.At.X, spark.At.Y) * Matrix::Scale(size, size) * Matrix::Turn(spark.Turn),
                 std::min(left / 0.45f, 1.0f));
    if (spark.IsLight) painter.PushLight();
    painter.Draw(*spark.Picture, {-box.X / 2, -box.Y / 2, box.X, box.Y}, spark.Tint);
    if (spark.IsLight) painter.Pop();
    painter.Pop();
  }
}

float Sparks::Chance() {
  const float wave = std::sin(float(++_drawn) * 12.9898f) * 43758.547f;
  return wave - std::floor(wave);
}
