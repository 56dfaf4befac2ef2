// Where tests and benchmarks find the content. Kept out of their command lines, so that all work trees share
// what is compiled.
#pragma once

#include <string>

/// "Resources" of the source tree.
std::string resourcesFolder();
/// What the build has made of it.
std::string packageFolder();
/// Where tests leave their pictures.
std::string picturesFolder();
std::string serverProgram();
