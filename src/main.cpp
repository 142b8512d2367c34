#include "engine/describe/Describe.h"

int main() { return engine::Type::All().empty(); }
