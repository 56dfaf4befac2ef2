#include "Toolkit/readUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Toolkit/toolkitClasses.h"

Ref<Node> readUI(const std::string& file, const NodeLoader* root, const ClassTable& classes, Size area)
{
    static const ClassTable toolkit = toolkitClasses();
    Ref<Node> node =
        UIFile::read(file, {.root = root, .classes = {&classes, &toolkit}, .textOf = STR::get, .area = area});
    if (!node)
        logAssert("Failed to load " + file + ".");
    return node;
}
