#pragma once

// How often this thread has asked for memory until now.
int AllocationCount();
