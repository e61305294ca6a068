// The torn band that names a skill while the fight goes on. A small one names an ability.
#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/node.h"
#include "game/battle/build/battle_builder.h"
#include "game/battle/show/paper_word.h"

class SkillCutInController : public Node {
 public:
  void Prepare(const std::vector<FighterLook>& team);  // so that no picture comes late
  void Play(const FighterLook& who, const std::string& title);
  void End() { _age = 1e9f; }
  bool IsPlaying() const;
  bool IsRead() const;  // it has stood long enough for that
  std::string Reads() const override { return IsPlaying() ? _says : ""; }
  bool FromRight = false, IsSmall = false;

 protected:
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;

 private:
  PicturePtr Load(const std::string& address);
  void DrawBand(Painter& painter, float steps) const;
  void DrawTitle(Painter& painter, float steps) const;
  std::map<std::string, PicturePtr> _pictures;
  PicturePtr _band, _bust, _piece, _kind, _name;
  PaperWord _title;
  std::string _says;
  float _age = 1e9f;  // seconds
};
