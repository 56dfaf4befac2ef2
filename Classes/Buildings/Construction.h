// What is shown in the place of a building that is not open: its site, or the ruin that a special building is
// at first. Both only look; their owner runs their sequences by MapObject::runSequence().
#pragma once

#include "Toolkit/readUI.h"
#include "engine/Layer.h"

#include <string>

class UnderConstructionLoader : public NodeLoader
{
public:
    void setText(Node* node, const std::string& name, const std::string& value) const override;
};

/// Sequences: build_new, build_idle, build_click; complete_change, complete_idle, complete_click.
class UnderConstruction : public Layer
{
public:
    using Loader = UnderConstructionLoader;
    enum CONSTRUCTION_TYPE : int
    {
        SIZE_2X2,
        SIZE_3X3,
        SIZE_4X4,
        STATION,
        FISHER,
        FISHING_BOAT
    };

    /// Null, with an assertion, for an unknown type or a file that cannot be read.
    static Ref<UnderConstruction> createFromUIFile(CONSTRUCTION_TYPE type);
    /// Null where the file names no picture to batch by.
    Node* batchNode() const { return m_batch; }

private:
    friend class UnderConstructionLoader;
    void onUILoaded() override;

    Named<Node> m_top{this, "node_top", kOptional};
    std::string m_batchImage;
    Ref<Node> m_batch;
};

/// Sequences: idle, click.
class BeforeConstruction : public Layer
{
public:
    enum CONSTRUCTION_TYPE : int
    {
        STATION,
        FISHER,
        FISHING_BOAT
    };

    static Ref<BeforeConstruction> createFromUIFile(CONSTRUCTION_TYPE type);
};
