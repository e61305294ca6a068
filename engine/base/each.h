#pragma once

// EACH(macro, with, a, b, c) expands to macro(with, a) macro(with, b) macro(with, c), for up to 64 arguments. One scan
// of the preprocessor expands eight of them; more scans would slow down every file that includes this.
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
