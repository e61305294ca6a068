#pragma once

// EACH(macro, with, a, b, c) writes macro(with, a) macro(with, b) macro(with, c): eight with each scan of the text, and
// eight scans are enough for 64. More would take time wherever a header uses it.
#define EACH(macro, with, ...) __VA_OPT__(EACH_SCAN(EACH_1(macro, with, __VA_ARGS__)))
#define EACH_1(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_2(macro, with, __VA_ARGS__))
#define EACH_2(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_3(macro, with, __VA_ARGS__))
#define EACH_3(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_4(macro, with, __VA_ARGS__))
#define EACH_4(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_5(macro, with, __VA_ARGS__))
#define EACH_5(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_6(macro, with, __VA_ARGS__))
#define EACH_6(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_7(macro, with, __VA_ARGS__))
#define EACH_7(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_8(macro, with, __VA_ARGS__))
#define EACH_8(macro, with, one, ...) macro(with, one) __VA_OPT__(EACH_AGAIN EACH_NOTHING(macro, with, __VA_ARGS__))
#define EACH_AGAIN() EACH_1
#define EACH_NOTHING ()
#define EACH_SCAN(...) EACH_SCAN4(EACH_SCAN4(__VA_ARGS__))
#define EACH_SCAN4(...) EACH_SCAN1(EACH_SCAN1(EACH_SCAN1(__VA_ARGS__)))
#define EACH_SCAN1(...) __VA_ARGS__
