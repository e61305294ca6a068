// An animated paper doll. Its pieces are drawn once; each frame only moves them.
#pragma once
#include <map>

#include "engine/draw/steady_picture.h"
#include "engine/scene/node.h"
#include "game/art/doll.h"

// The pictures of a doll by address, at a multiple of its natural size. Load them early and hold them, and the doll
// appears at once.
using DollPictures = std::map<std::string, PicturePtr>;
DollPictures LoadDoll(int appearance, float size);

class FighterView : public Node {
 public:
  // Shows the doll with this appearance.
  void Load(int appearance);
  void Play(std::string_view move);  // a move that does not repeat stays in its last pose
  void Strike(std::string_view pose) { _doll.Play(MoveInto(pose)); }
  // plain, firm, glad, cool, sly, gasp, hurt or sleep. Empty: the character's usual face. Fighting moves have their
  // own.
  void Face(std::string_view mood);
  Color Light;  // tints the doll
  bool IsPlaying() const;
  std::string Reads() const override { return std::string(_doll.Playing().Name); }
  bool Mirrored = false;
  float Size = 1;          // 1: its natural 300 units
  bool HasShadow = false;  // on the ground, where the landscape is far away

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Hidden() override { _isWhole = false; }  // shown again, it does not keep the old doll while a new one is drawn
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;
  // Draws all pieces, or the cream-coloured margin below them.
  void DrawPieces(Painter& painter, const std::vector<DollPiece>& pieces, bool margin, Color tint = {});
  const Doll& Body() const { return _doll; }

 private:
  void Change();
  bool IsWhole(Painter& painter);  // also loads missing pieces
  PicturePtr Picture(DollPart part, bool margin);
  int _appearance = 0, _next = 0;
  std::string _mood;
  Doll _doll;
  DollPictures _pictures, _coming;
  SteadyPicture _head;
  float _loadedSize = 0;
  bool _isWhole = false;
};
