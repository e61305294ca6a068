// Short effects over the interface: large words, bursts, and sparkles that stay.
#pragma once
#include "engine/scene/node.h"
#include "game/gui/sparks.h"

struct UIEffectModel {
  enum Kind { Words, Burst, Twinkle };
  Kind Is = Burst;
  std::uint32_t Tone = 0xFFC23A;
  std::string_view Text = "";  // the text that appears
};

// The effects of the game, named after their occasions.
namespace UIEffects {
inline constexpr UIEffectModel TrainingStart{UIEffectModel::Words, 0x2FAE6A, "修行開始！"};
inline constexpr UIEffectModel TrainingEnd{UIEffectModel::Words, 0xFFC23A, "修行完了！"};
inline constexpr UIEffectModel FeaturesLiberation{UIEffectModel::Words, 0xFFC23A, "新機能解放！"};
inline constexpr UIEffectModel GachaHit{UIEffectModel::Words, 0xFFC23A, "大当たり！"};
inline constexpr UIEffectModel QuestLevelUp{UIEffectModel::Burst, 0xFFC23A, "LEVEL UP!"};
inline constexpr UIEffectModel SkillPowerUpConsumption{UIEffectModel::Burst, 0x7C55E6};
inline constexpr UIEffectModel SkillRisen{UIEffectModel::Burst, 0xFFC23A};
inline constexpr UIEffectModel SkillPowerUpSuccess{UIEffectModel::Burst, 0xFFC23A, "SKILL UP!"};
inline constexpr UIEffectModel SpecialSkillLevelUp{UIEffectModel::Burst, 0xEE4A34, "必殺技UP!"};
inline constexpr UIEffectModel Stamp{UIEffectModel::Burst, 0xEE4A34};
inline constexpr UIEffectModel MissionStar{UIEffectModel::Burst, 0xFFE27A};
inline constexpr UIEffectModel ExperienceKira{UIEffectModel::Twinkle, 0xFFE27A};
inline constexpr UIEffectModel IconkiraSR{UIEffectModel::Twinkle, 0xFFE9A0};
inline constexpr UIEffectModel IconkiraSRPlus{UIEffectModel::Twinkle, 0xFF9FC0};
}  // namespace UIEffects

class UIEffect : public Node {
 public:
  void Start(const UIEffectModel& effect, Rect over);  // `over`: the part of the screen where it plays
  std::string Reads() const override { return std::string(_model.Text); }

 protected:
  // Words cover the whole screen. A tap ends them early.
  bool TakesTouch() const override { return _model.Is == UIEffectModel::Words; }
  void Released(const Touch& touch, bool tapped) override;
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;

 private:
  void StartWords();
  void StartBurst(Rect over);
  void Twinkle();
  void DrawWords(Painter& painter) const;

  struct Letter {
    PicturePtr Picture;
    float X = 0;  // of its centre, relative to the centre of the text
  };
  UIEffectModel _model;
  Sparks _sparks;
  std::vector<Letter> _letters;
  PicturePtr _rays;
  float _age = 0, _next = 0;
};
