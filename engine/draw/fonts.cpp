#include "engine/draw/fonts.h"

#include <cmath>

#include "engine/base/log.h"

namespace {

constexpr const char* Family = "M PLUS 1";

// The caller frees it.
PangoFontDescription* Font(float size, int weight) {
  PangoFontDescription* font = pango_font_description_new();
  pango_font_description_set_family_static(font, Family);
  pango_font_description_set_weight(font, PangoWeight(weight));
  pango_font_description_set_absolute_size(font, double(size) * PANGO_SCALE);
  return font;
}

// Logs when the game's font is missing. Texts are then drawn in another font.
void CheckFont(PangoContext* context) {
  PangoFontDescription* wanted = Font(20, 700);
  PangoFont* font = pango_context_load_font(context, wanted);
  PangoFontDescription* found = font ? pango_font_describe(font) : nullptr;
  const std::string_view name = found ? pango_font_description_get_family(found) : "none";
  if (name != Family)
    Log::Error("The font \"{0}\" is missing (package fonts-mplus); texts are drawn in {1}.", Family, name);
  if (found) pango_font_description_free(found);
  if (font) g_object_unref(font);
  pango_font_description_free(wanted);
}

PangoContext* Context() {
  static PangoContext* const context = [] {
    PangoContext* made = pango_font_map_create_context(pango_cairo_font_map_new());
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(made, options);
    cairo_font_options_destroy(options);
    pango_context_set_round_glyph_positions(made, FALSE);
    pango_context_set_language(made,
                               pango_language_from_string("ja"));  // the same code points look different in Chinese
    CheckFont(made);
    return made;
  }();
  return context;
}

}  // namespace

std::mutex& FontLock() {
  static std::mutex lock;
  return lock;
}

LayoutPtr NewLayout(float size, int weight) {
  LayoutPtr layout(pango_layout_new(Context()));
  PangoFontDescription* font = Font(size, weight);
  pango_layout_set_font_description(layout.get(), font);
  pango_font_description_free(font);
  return layout;
}
