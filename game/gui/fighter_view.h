// A paper doll that moves: its pieces are drawn once and then only turned.
#pragma once
#include <map>

#include "engine/draw/steady_picture.h"
#include "engine/scene/node.h"
#include "game/art/doll.h"

// The pictures of a doll by their addresses, at a share of its natural size. Who holds them beforehand sees it whole at
// once.
using DollPictures = std::map<std::string, PicturePtr>;
DollPictures LoadDoll(int appearance, float size);

class FighterView : public Node {
 public:
  // The doll of an appearance.
  void Load(int appearance);
  void Play(std::string_view move);  // a move that does not loop rests in its last pose
  void Strike(std::string_view pose) { _doll.Play(MoveInto(pose)); }
  // plain, firm, glad, cool, sly, gasp, hurt, sleep; empty: as the character is. A fighting move has a face of its own.
  void Face(std::string_view mood);
  Color Light;  // in which it stands
  bool IsPlaying() const;
  std::string Reads() const override { return std::string(_doll.Playing().Name); }
  bool Mirrored = false;
  float Size = 1;  // of its natural 300 units

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Hidden() override { _isWhole = false; }  // whoever comes next is no change of costume
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;
  // All pieces, or the cream margin that lies below them.
  void DrawPieces(Painter& painter, const std::vector<DollPiece>& pieces, bool margin, Color tint = {});
  const Doll& Body() const { return _doll; }

 private:
  void Change();
  bool IsWhole(Painter& painter);  // loads what is missing
  PicturePtr Picture(DollPart part, bool margin);
  int _appearance = 0, _next = 0;
  std::string _mood;
  Doll _doll;
  DollPictures _pictures, _coming;
  SteadyPicture _head;
  float _loadedSize = 0;
  bool _isWhole = false;
};
