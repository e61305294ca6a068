// Compares what the program draws with the design's sheets.
#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "game/art/card.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"
#include "tests/picture.h"

namespace {

using namespace Colors;

constexpr std::pair<const char*, const char*> Names[] = {
    {"紅蓮の舞手", "ホムラ"},   {"鉄壁の番人", "ガンテツ"}, {"疾風の配達人", "ハヤテ"},   {"月夜の歌姫", "ミツキ"},
    {"翠刃の庭師", "リョクカ"}, {"名もなき旅人", "クロウ"}, {"花灯りの癒し手", "サラサ"}, {"雷鳴の太鼓打ち", "ライド"},
    {"白面の剣客", "オモカゲ"}, {"潮騒の船大工", "ミナト"}, {"星読みの書生", "ツムギ"},   {"焔獅子", "レオウ"}};

Person Somebody(int id, int race, int attribute, int rarity, int attitude, int style, int name, int clothes = 0) {
  return {id, race, attribute, rarity, attitude, style, clothes, Names[name].first, Names[name].second};
}

void Caption(Pen& pen, std::string_view text, float x, float y,
             Lettering how = {.Weight = 800, .Anchor = 'c', .Fill = Text}) {
  pen.Text(text, x, y, 16, how);
}

template <class Function>
void At(Pen& pen, float x, float y, float scale, Function draw) {
  pen.Push(x, y, 0, scale);
  draw();
  pen.Pop();
}

void Cards(Pen& pen) {
  pen.Box(0, 0, 1334, 750, 0, Down(Rgb(0xE9DFC9), Rgb(0xD0C0A2)));
  const Person homura = Somebody(1001, 1, 10, 310, 3, 1, 11);
  const AttributeTone& tone = ToneOf(10);
  const FigureLook look = LookOf(homura);
  const Pose& pose = PoseNamed("raise");
  constexpr const char* steps[] = {"1 地",   "2 文様（属性）", "3 光と紋（人物）",    "4 紙の縁",
                                   "5 人形", "6 手前の波",     "7 枠（レア度）・文字"};
  for (int i = 0; i < 7; ++i) {
    const float x = 24 + float(i) * 186, y = 30, w = 170, k = w / 300;
    pen.Soft(x, y + 6, w, w * 4 / 3, 10, 12, Ink, 0.4f);
    Caption(pen, steps[i], x + w / 2, y + 244);
    if (i == 6) {
      DrawCard(pen, homura, x, y, w);
      continue;
    }
    pen.Clip(x, y, w, w * 4 / 3, 9);
    pen.Push(x, y, 0, k);
    pen.Box(0, 0, 300, 400, 0, Down(Mix(tone.Deep, tone.Ground, 0.55f), tone.Deep, tone.Main));
    if (i > 0) DrawPattern(pen, 10, 300, 400, homura.Id, 1.25f);
    if (i > 1) {
      pen.Glow(150, 168, 225, tone.Light, 0.8f);
      pen.Push(150, 145, float(Pick(homura.Id, 22, 60)), 1.22f);
      Crest(pen, homura.Id, Rgb(0xFFF3C4), true, {.Alpha = 0.62f});
      pen.Pop();
    }
    if (i > 2) {
      constexpr float z = 1.32f;
      pen.Push(148, 146 + HeadHeight(look, pose) * z, 0, z);
      if (i == 3) {
        pen.Margin = {Paper, 4};
        DrawFigure(pen, look, pose, 0);
        pen.Margin.reset();
      } else {
        DrawFigure(pen, look, pose, 4);
      }
      pen.Pop();
    }
    if (i > 4) {
      pen.Curve({{0, 420, true}, {0, 318, true}, {60, 326}, {130, 310}, {210, 324}, {300, 314, true}, {300, 420, true}},
                Down(tone.Main, tone.Deep));
      pen.Curve({{0, 420, true}, {0, 334, true}, {80, 328}, {160, 342}, {240, 330}, {300, 340, true}, {300, 420, true}},
                Down(tone.Deep, tone.Ground));
    }
    pen.Pop();
    pen.Pop();
  }
  const Person row[] = {Somebody(2010, 1, 20, 100, 1, 0, 0),         Somebody(5013, 2, 30, 200, 3, 1, 2),
                        Somebody(3111, 1, 50, 210, 5, 2, 3),         Somebody(4050, 1, 40, 300, 2, 0, 8),
                        Somebody(197194, 2, 60, 310, 4, 1, 6, 7810), Somebody(1000, 2, 70, 300, 1, 2, 0),
                        Somebody(4012, 2, 10, 310, 3, 0, 11)};
  for (int i = 0; i < 7; ++i) DrawCard(pen, row[i], 24 + float(i) * 186, 300, 170);
  Caption(pen,
          "人物 id → 顔・髪・飾り・道具・紋 ／ 外見 id → 衣装・構え ／ 属性 → 地・文様・光の色 ／ 種族 → 角・耳・肌 か "
          "輪・花・冠 ／ 気質 → 目・眉・口 ／ レア度 → 枠・光・はみ出し",
          667, 550);
  constexpr int crests[] = {1001, 4050, 197194, 5013, 2010, 3111, 4012, 1000};
  for (int i = 0; i < 8; ++i) {
    const float x = 96 + float(i) * 163;
    pen.Oval(x, 654, 72, 72, Down(Night3, Night1), {.Line = Ink, .Width = 2.5f});
    At(pen, x, 654, 0.6f, [&] { Crest(pen, crests[i], Down(Rgb(0xFFF3B8), Rgb(0xF5B92E))); });
  }
}

constexpr Color BoneLine = Rgb(0xE0402F);

void Dot(Pen& pen, float y = 0) { pen.Oval(0, y, 5.5f, 5.5f, Rgb(0xFFFFFF), {.Line = BoneLine, .Width = 3}); }
void Bone(Pen& pen, float y) {
  const float side = y < 0 ? 7 : -7;
  pen.Poly({{0, 0}, {side, y * 0.2f}, {0, y}, {-side, y * 0.2f}}, Rgb(0xFFFFFF),
           {.Line = BoneLine, .Width = 2.5f, .Alpha = 0.92f});
}
void TwoBones(Pen& pen, float x, float y, float upper, float lower, float a, float b) {
  pen.Push(x, y, upper);
  Bone(pen, a);
  pen.Push(0, a, lower);
  Bone(pen, b);
  Dot(pen, b);
  Dot(pen);
  pen.Pop();
  Dot(pen);
  pen.Pop();
}
void Skeleton(Pen& pen, const FigureLook& look, const Pose& pose) {
  const Build& build = look.Build;
  const float head = (74 + 46 * build.Head) * std::cos(pose.Torso * Pi / 180);
  pen.Push(0, -(HeadHeight(look, pose) - head));
  TwoBones(pen, 9 * build.Shoulders, 0, pose.FarLeg, pose.FarFoot, 55 * build.Legs, 58 * build.Legs);
  TwoBones(pen, -9 * build.Shoulders, 0, pose.NearLeg, pose.NearFoot, 55 * build.Legs, 58 * build.Legs);
  pen.Push(0, 0, pose.Torso);
  Bone(pen, -74);
  pen.Push(0, -74, pose.Head);
  Bone(pen, -46 * build.Head);
  Dot(pen, -46 * build.Head);
  Dot(pen);
  pen.Pop();
  TwoBones(pen, 20 * build.Shoulders, -64, pose.FarArm, pose.FarHand, 41, 40);
  TwoBones(pen, -22 * build.Shoulders, -64, pose.NearArm, pose.NearHand, 41, 40);
  pen.Pop();
  Dot(pen);
  pen.Pop();
}

void Fighter(Pen& pen) {
  DrawScene(pen, {Hour::Day, Place::Hills, 5, 0.4f});
  pen.Box(0, 0, 1334, 750, 0, Paper, {.Alpha = 0.55f});
  const Lettering caption{.Weight = 800, .Anchor = 'c', .Fill = Text, .Line = Paper, .Width = 3};
  const Person a = Somebody(1001, 1, 10, 310, 3, 1, 11), b = Somebody(197194, 2, 70, 310, 1, 2, 6, 7810),
               d = Somebody(4012, 2, 30, 300, 3, 1, 2);
  const Pose& wait = PoseNamed("wait");
  const FigureLook look = LookOf(a);
  At(pen, 130, 356, 0.9f, [&] {
    pen.Push(0, 0, 0, 1, 1, 0.22f);
    DrawFigure(pen, look, wait, 5);
    pen.Pop();
    Skeleton(pen, look, wait);
  });
  At(pen, 340, 356, 0.9f, [&] {
    for (const auto& edge : {Pen::Edge{Rgb(0xE9D8B4), 7}, Pen::Edge{Paper, 5}}) {
      pen.Margin = edge;
      DrawFigure(pen, look, wait, 0);
    }
    pen.Margin.reset();
  });
  At(pen, 550, 356, 0.9f, [&] { DrawFigure(pen, look, wait, 5); });
  constexpr const char* captions[] = {"1 骨 (12本)", "2 紙の縁", "3 色紙の部品"};
  for (int i = 0; i < 3; ++i) Caption(pen, captions[i], 130 + float(i) * 210, 376, caption);
  const std::pair<const char*, const Person*> poses[] = {{"guard", &b}, {"hurt", &b}, {"win", &d}};
  for (int i = 0; i < 3; ++i) {
    FigureLook who = LookOf(*poses[i].second);
    who.Mood = i == 1 ? Mood::Hurt : Mood::Usual;
    At(pen, 770 + float(i) * 208, 356, 0.9f, [&] { DrawFigure(pen, who, PoseNamed(poses[i].first), 5); });
    Caption(pen, poses[i].first, 770 + float(i) * 208, 376, caption);
  }
  pen.Box(20, 398, 1294, 340, 18, Rgb(0xFFFFFF), {.Alpha = 0.5f});
  Lettering left = caption;
  left.Anchor = 'l';
  Caption(pen, "attack3 : 0.00 → 0.54 秒　　溜め 0.10 ・ 命中 0.17（ease-out）・ 止め 0.36 ・ 戻り 0.54", 40, 420,
          left);
  constexpr std::pair<float, const char*> times[] = {{0, "0.00"},     {0.06f, "0.06"}, {0.1f, "0.10"},
                                                     {0.17f, "0.17"}, {0.4f, "0.40"},  {0.54f, "0.54"}};
  for (int i = 0; i < 6; ++i) {
    const float x = 112 + float(i) * 216;
    At(pen, x, 704, 0.72f, [&] { DrawFigure(pen, d, PoseAt(MoveNamed("attack3"), times[i].first), 5); });
    Lettering how = caption;
    if (i == 3) how.Fill = BoneLine;
    Caption(pen, times[i].second, x, 722, how);
  }
}

void Scenes(Pen& pen) {
  constexpr const char* hours[] = {"dawn", "day", "dusk", "night", "mist", "fire", "snow", "void", "dawn"};
  constexpr std::pair<Place, const char*> places[] = {
      {Place::Hills, "hills"}, {Place::Town, "town"},     {Place::Shrine, "shrine"},
      {Place::Grove, "grove"}, {Place::Shrine, "shrine"}, {Place::Town, "town"},
      {Place::Hills, "hills"}, {Place::Ruins, "ruins"},   {Place::Cliffs, "cliffs"}};
  for (int i = 0; i < 9; ++i) {
    At(pen, float(i % 3) * 445, float(i / 3) * 250.4f, 0.333f, [&] {
      DrawScene(pen, {Hour(i % 8), places[i].first, 11 + i * 3});
      const std::string text =
          std::string("hour ") + hours[i] + " / place " + places[i].second + " / seed " + std::to_string(11 + i * 3);
      pen.Text(text, 24, 716, 34, {.Weight = 800, .Line = Ink, .Width = 5});
    });
  }
}

void Button(Pen& pen, float x, float y, float w, float h, std::string_view label, ButtonKind kind, float size = 0,
            bool off = false) {
  constexpr Color letters[] = {Rgb(0x5B2500), Rgb(0x2C3474), Rgb(0xFFFFFF), Rgb(0xFFE9A0)};
  const float lip = std::min(6.0f, h * 0.1f), letter = size > 0 ? size : std::min(28.0f, std::round(h * 0.42f));
  At(pen, x, y, 1, [&] { DrawButton(pen, w, h, kind); });
  Lettering how{.Weight = 900, .Anchor = 'c', .Fill = letters[int(kind)], .Max = w - 20};
  if (kind == ButtonKind::Danger) how.Shadow = Rgb(0x8C1626);
  pen.Text(label, x + w / 2, y + (h - lip) / 2, letter, how);
  if (off) pen.Box(x - 1, y - 1, w + 2, h + 2, std::min(14.0f, h / 3), Rgb(0x2B2B3C), {.Alpha = 0.5f});
}

void Badge(Pen& pen, float x, float y, std::string_view text) {
  const float w = std::max(30.0f, 16 + TextWidth(text, 18, 900));
  At(pen, x - w / 2, y - 15, 1, [&] { DrawBadge(pen, w, 30); });
  pen.Text(text, x, y, 18, {.Weight = 900, .Anchor = 'c'});
}

void Tab(Pen& pen, float x, float y, float w, float h, std::string_view label, bool on) {
  At(pen, x, y, 1, [&] { DrawTab(pen, w, h, on); });
  pen.Text(label, x + w / 2, y + h / 2, 22,
           {.Weight = 900, .Anchor = 'c', .Fill = on ? Text : Rgb(0xDFE6FF), .Max = w - 16});
}

void Gauge(Pen& pen, float x, float y, float w, float h, float value, Color light, Color dark, float trail = 0) {
  At(pen, x, y, 1, [&] {
    DrawGaugeTrack(pen, w, h);
    if (trail > 0) pen.Box(0, 0, w * trail, h, h / 2, Rgb(0xFFF3C4));
    DrawGaugeFill(pen, w * value, h, light, dark);
  });
}

void Item(Pen& pen, std::string_view icon, float x, float y, float w, bool gold, std::string_view count = {}) {
  At(pen, x, y, 1, [&] { DrawItemFrame(pen, w, gold); });
  DrawIcon(pen, icon, x + w / 2, y + w * (count.empty() ? 0.5f : 0.44f), w * 0.7f);
  if (!count.empty())
    pen.Text(count, x + w - 8, y + w * 0.84f, std::max(16.0f, w * 0.19f),
             {.Weight = 900, .Anchor = 'r', .Line = Ink, .Width = 3});
}

void ListRow(Pen& pen, float y, std::string_view title, std::string_view second, std::string_view button,
             ButtonKind kind, bool ready, bool off) {
  constexpr float x = 24, w = 780, h = 96;
  At(pen, x, y, 1, [&] { DrawRow(pen, w, h, ready); });
  const float text = x + h + 6;
  pen.Text(title, text, y + h * 0.34f, 22, {.Weight = 900, .Fill = Text, .Max = w - (text - x) - 190});
  pen.Text(second, text, y + h * 0.68f, 17, {.Weight = 600, .Fill = Rgb(0x7A6D86), .Max = w - (text - x) - 190});
  Button(pen, x + w - 158, y + h / 2 - 24, 144, 48, button, kind, 20, off);
}

void Widgets(Pen& pen) {
  pen.Box(0, 0, 1334, 750, 0, Down(Rgb(0xE9DFC9), Rgb(0xD9CBB0)));
  const auto caption = [&](std::string_view text, float x, float y) {
    pen.Text(text, x, y, 15, {.Fill = Rgb(0x6A5D70)});
  };
  using enum ButtonKind;
  caption("button 220 x 60 / r 14 / lip 6 / text 25 Black", 24, 20);
  const std::tuple<ButtonKind, const char*, const char*> buttons[] = {{Primary, "決定", "primary"},
                                                                      {Secondary, "キャンセル", "secondary"},
                                                                      {Danger, "解散する", "danger"},
                                                                      {Selected, "選択中", "selected"},
                                                                      {Secondary, "使用不可", "disabled"}};
  for (int i = 0; i < 5; ++i) {
    const auto& [kind, label, name] = buttons[i];
    Button(pen, 24 + float(i) * 232, 34, 220, 60, label, kind, 0, i == 4);
    caption(name, 24 + float(i) * 232, 110);
  }
  Button(pen, 1186, 34, 124, 60, "受取", Primary);
  Badge(pen, 1304, 38, "3");
  caption("+ badge", 1186, 110);
  caption("tab 190 x 48 (on: paper, red mark)", 24, 146);
  pen.Box(24, 206, 620, 18, 0, Paper0);
  Tab(pen, 24, 160, 200, 48, "カード", true);
  Tab(pen, 230, 160, 200, 48, "シークレット", false);
  Badge(pen, 420, 160, "N");
  Tab(pen, 436, 160, 200, 48, "称号", false);
  caption("gauges: HP with trail / EXP / small", 664, 146);
  Gauge(pen, 664, 166, 300, 24, 0.45f, Rgb(0xA8FFB0), Rgb(0x22B060), 0.62f);
  Gauge(pen, 664, 202, 300, 14, 0.7f, Rgb(0xFFD86A), Rgb(0xF08A1D));
  Gauge(pen, 984, 166, 140, 10, 0.4f, Rgb(0xA9E6FF), Rgb(0x2C8FE0));
  Gauge(pen, 984, 188, 140, 10, 0.9f, Rgb(0xFFB08A), Rgb(0xEE4A34));
  Gauge(pen, 984, 210, 140, 10, 0.2f, Rgb(0xFF9A7A), Rgb(0xE02F2F));
  caption("slots", 1150, 146);
  constexpr int lamps[] = {2, 2, 1, 0, 0};
  for (int i = 0; i < 5; ++i) DrawLamp(pen, 1164 + float(i) * 32, 178, 12, lamps[i]);
  Badge(pen, 1170, 214, "8");
  Badge(pen, 1216, 214, "+99");
  Badge(pen, 1268, 214, "NEW");
  caption("list row 820 x 96 / r 14 / picture 76 / title 22 Black / second line 17", 24, 246);
  ListRow(pen, 260, "たつのすけ", "Lv.42 ・ 最終ログイン 3分前", "申請", Secondary, false, false);
  DrawCardIcon(pen, Somebody(5013, 2, 30, 300, 3, 1, 2, 31), 34, 270, 76);
  ListRow(pen, 366, "クエストを3回クリアする", "星晶 ×10 ・ 3 / 3", "受取", Primary, true, false);
  Item(pen, "gem", 34, 376, 76, true);
  ListRow(pen, 472, "強化の勾玉 ×5", "あと2個 ・ 月曜 0:00に更新", "交換", Secondary, false, true);
  Item(pen, "stone", 34, 482, 76, false);
  caption("item frame / card icon: normal, selected, in use, new", 824, 246);
  Item(pen, "gold", 824, 260, 96, false, "x9999");
  Item(pen, "gem", 930, 260, 96, true, "×50");
  DrawCardIcon(pen, Somebody(1001, 1, 10, 310, 3, 1, 11), 1040, 260, 120, {.Level = 82});
  pen.Box(1037, 257, 126, 126, 13.7f, {}, {.Line = Rgb(0xFFFFFF), .Width = 7});
  pen.Box(1037, 257, 126, 126, 13.7f, {}, {.Line = Rgb(0xFF8A1F), .Width = 4});
  DrawCardIcon(pen, Somebody(4002, 1, 20, 210, 1, 1, 2), 1180, 260, 120, {.Level = 47});
  pen.Box(1180, 260, 120, 120, 12, Ink, {.Alpha = 0.58f});
  caption("choice / toggle / counter / text field", 824, 406);
  for (const auto& [x, w, label, on] :
       {std::tuple{824.0f, 170.0f, "参加自由", true}, {1004.0f, 150.0f, "承認制", false}}) {
    At(pen, x, 420, 1, [&] { DrawChoice(pen, w, 46, on); });
    pen.Text(label, x + 46, 443, 20, {.Weight = 800, .Fill = on ? Rgb(0xFFFFFF) : Text});
  }
  At(pen, 1164, 424, 1, [&] { DrawToggle(pen, true); });
  At(pen, 1246, 424, 1, [&] { DrawToggle(pen, false); });
  Button(pen, 824, 480, 54, 50, "−", Secondary, 28);
  pen.Box(886, 480, 92, 46, 10, Rgb(0xFFFFFF), {.Line = Paper2, .Width = 2});
  pen.Text("3", 932, 503, 26, {.Weight = 900, .Anchor = 'c', .Fill = Text});
  Button(pen, 986, 480, 54, 50, "＋", Secondary, 26);
  At(pen, 1056, 478, 1, [&] { DrawField(pen, 254, 54); });
  pen.Text("プレイヤー名", 1074, 507, 22, {.Fill = Rgb(0xB3A9B8)});
  caption("attributes: shape and letter, not colour alone / rarities: metal letters", 824, 556);
  for (int i = 0; i < 7; ++i) DrawAttributeBadge(pen, 10 + i * 10, 848 + float(i) * 56, 590, 20);
  constexpr int rarities[] = {100, 200, 210, 300, 310};
  for (int i = 0; i < 5; ++i) DrawRarity(pen, rarities[i], 824 + float(i) * 84 + (i > 2 ? 18 : 0), 646, 42);
  caption("pills and notices", 24, 590);
  At(pen, 24, 604, 1, [&] { DrawPill(pen, 190, 40); });
  DrawIcon(pen, "gold", 44, 624, 44.8f);
  pen.Text("1,284,500", 200, 624, 21.6f, {.Weight = 800, .Anchor = 'r'});
  At(pen, 226, 604, 1, [&] { DrawPill(pen, 196, 40); });
  DrawIcon(pen, "gem", 246, 624, 44.8f);
  pen.Text("3,250", 378, 624, 21.6f, {.Weight = 800, .Anchor = 'r'});
  DrawPlus(pen, 402, 624, 16.8f);
  At(pen, 436, 596, 1, [&] { DrawNotice(pen, 368, 60); });
  DrawIcon(pen, "gift", 472, 626, 44);
  pen.Text("プレゼントが届きました", 504, 626, 21, {.Weight = 800, .Max = 278});
  caption("icons", 24, 668);
  int column = 0;
  for (const char* name : {"quest", "battle",  "grow",   "gacha",  "shop",   "trade",    "book",  "dress",
                           "news",  "mission", "gift",   "friend", "guild",  "calendar", "camp",  "gem",
                           "gold",  "medal",   "ticket", "stone",  "filter", "sort",     "heart", "lock"}) {
    DrawIcon(pen, name, 50 + float(column++) * 53, 710, 46);
  }
}

class Sheets : public testing::TestWithParam<std::pair<const char*, void (*)(Pen&)>> {};

TEST_P(Sheets, LookAsDesigned) {
  const auto [name, draw] = GetParam();
  Canvas canvas(1334, 750);
  Pen pen{canvas};
  draw(pen);
  const std::string file = std::string("9-") + name + ".png";
  canvas.WritePng((Shots() / file).string());
  const Difference difference = Compare(canvas, ContentFolder().parent_path() / "tests/art/sheets" / file);
  EXPECT_LE(difference.Average, 6);
  EXPECT_LE(difference.FarOff, 0.04);
}

INSTANTIATE_TEST_SUITE_P(Look, Sheets,
                         testing::Values(std::pair{"cards", &Cards}, std::pair{"fighter", &Fighter},
                                         std::pair{"scenes", &Scenes}, std::pair{"widgets", &Widgets}),
                         [](const auto& info) { return std::string(info.param.first); });

}  // namespace
