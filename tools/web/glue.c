// What clang 19 calls and emscripten 3.1.6, which is older, doesn't have yet.
#include <stdint.h>

// Enters the program through main, and carries longjmp as a wasm exception back to the frame that
// called setjmp.
int __main_argc_argv(int count, char** arguments);
// A function called main in C would itself become __main_argc_argv.
int begin(int count, char** arguments) __asm__("main");
int begin(int count, char** arguments) { return __main_argc_argv(count, arguments); }

struct Jump {
  void* Frame;
  uint32_t Label;
  struct {
    void* Target;
    int Value;
  } Thrown;
};
void __wasm_setjmp(struct Jump* jump, uint32_t label, void* frame) {
  jump->Frame = frame;
  jump->Label = label;
}
// 0 means that another frame set this jump.
uint32_t __wasm_setjmp_test(struct Jump* jump, void* frame) { return jump->Frame == frame ? jump->Label : 0; }
void __wasm_longjmp(struct Jump* jump, int value) {
  jump->Thrown.Target = jump;
  // setjmp returns 0 only at first, so longjmp(jump, 0) gives 1.
  jump->Thrown.Value = value ? value : 1;
  __builtin_wasm_throw(1, &jump->Thrown);
}
