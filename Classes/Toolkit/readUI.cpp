/*
 * Reads a UI file into a tree of nodes, with the caller's classes and those of the toolkit at hand
 * for the nodes in it. Texts are looked up through STR::get, and a failure is logged before the
 * null goes back to the caller.
 */
#include "Toolkit/readUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Toolkit/BypassMenu.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/PagedScrollLayer.h"

Ref<Node> readUI(const std::string& file, const NodeLoader* root, const ClassTable& classes, Size area)
{
    // Built at the first call and kept, since it is the same for all files; the caller's table is
    // passed beside it and stays unchanged.
    static const ClassTable toolkit = ClassTable()
                                          .add<JellButton>("JellButton")
                                          .add<CheckButton>("CheckButton")
                                          .add<BypassMenu>("BypassMenu")
                                          .add<NewMark>("NewMark")
                                          .add<NodeIndicator>("NodeIndicator")
                                          .add<IndicatorNode>("IndicatorNode")
                                          .add<ProgressIndicator>("ProgressIndicator")
                                          .add<PagedScrollLayer>("PagedScrollLayer");
    Ref<Node> node =
        UIFile::read(file, {.root = root, .classes = {&classes, &toolkit}, .textOf = STR::get, .area = area});
    if (!node)
        logAssert("Failed to load " + file + ".");
    return node;
}
