/*
 * Counts a thread's requests for memory: by a hook on malloc under the address sanitizer, by
 * replaced operators new and delete elsewhere.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

namespace {
thread_local int count = 0;
}

int AllocationCount() {
  return count;
}

#if defined(__has_feature) && __has_feature(address_sanitizer)

#include <sanitizer/allocator_interface.h>
// The sanitizer keeps its own operators, which find more mistakes.
static const int hooks = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, size_t) { ++count; }, [](const volatile void*) {});

#else

void* operator new(std::size_t size) {
  ++count;
  // malloc(0) may return null, which would pass for a failure here.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}

#endif
