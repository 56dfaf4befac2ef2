// Draws a UI file to a picture, as it is or in the middle of a sequence. No class of the game takes part, so
// it shows exactly what the file says. UI files are taken from the sources, pictures and fonts from the built
// package.
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/Surface.h"
#include "engine/UIFile.h"
#include "engine/View.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>

#include <getopt.h>

namespace fs = std::filesystem;
using namespace engine;

namespace {

constexpr const char* kUsage = "preview FILE [options]\n"
                               "  --sequence NAME      run it; without --time up to its end\n"
                               "  --time SECONDS\n"
                               "  --size WxH           design size in points (568x320)\n"
                               "  --out PNG            (FILE.png in this folder)\n"
                               "  --all-sequences DIR  one picture for the end of each\n";
constexpr Color kBackground{150, 190, 140, 255};
// The default design of 568x320 points becomes a picture of 1136x640 pixels.
constexpr int kPixelFactor = 2;
constexpr const char* kLowResolution = "resources-iphone";

struct Options
{
    std::string file;
    std::string sequence;
    // Negative means not given, so the sequence runs for its whole length; 0 is a time like
    // others.
    double time = -1;
    Size design{568, 320};
    std::string out;
    std::string allSequences;
};

bool read(Options& options, int count, char** arguments)
{
    const option known[] = {
        {"sequence", required_argument, nullptr, 's'},      {"time", required_argument, nullptr, 't'},
        {"size", required_argument, nullptr, 'w'},          {"out", required_argument, nullptr, 'o'},
        {"all-sequences", required_argument, nullptr, 'a'}, {}};
    // An unknown option or a missing value comes back as '?', which falls to the last branch and
    // is refused like a size without two numbers.
    for (int letter = 0; (letter = getopt_long(count, arguments, "", known, nullptr)) != -1;) {
        if (letter == 's')
            options.sequence = optarg;
        else if (letter == 't')
            options.time = std::atof(optarg);
        else if (letter == 'o')
            options.out = optarg;
        else if (letter == 'a')
            options.allSequences = optarg;
        else if (letter != 'w' ||
                 std::sscanf(optarg, "%fx%f", &options.design.width, &options.design.height) != 2)
            return false;
    }
    // getopt_long moves the file behind the options, wherever it stood, so exactly one argument
    // must be left.
    if (optind != count - 1 || options.design.isEmpty())
        return false;
    options.file = arguments[optind];
    if (options.out.empty())
        options.out = fs::path(options.file).stem().string() + ".png";
    return true;
}

void addFolders(std::vector<std::string>& paths, const std::string& top)
{
    paths.push_back(top);
    // The top folder comes first, then its subfolders in no fixed order. A missing top throws.
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(top))
        if (entry.is_directory() && entry.path().filename() != kLowResolution)
            paths.push_back(entry.path());
}

/// A small part stands in the middle of the view, a screen fills it.
void place(Node& root)
{
    const Size design = View::designSize();
    if (root.size() == design)
        return;
    const Point anchor = root.anchor();
    // The position is that of the anchor, so its distance from the node's middle is added: a part
    // of 100x50 with its anchor at (0, 0) goes to (234, 135) in a design of 568x320.
    root.setPosition(design.width / 2 + (anchor.x - 0.5f) * root.size().width,
                     design.height / 2 + (anchor.y - 0.5f) * root.size().height);
}

bool draw(const Options& options, const std::string& sequence, const std::string& out)
{
    // Read anew at each call, so that a sequence does not start from what the one before left
    // behind.
    const Ref<Node> root = UIFile::read(options.file, ClassTable().allowUnknown());
    if (!root)
        return false;
    auto* asScene = dynamic_cast<Scene*>(root.get());
    // A root that is no scene is put into an empty one, because Scene::show is given a scene.
    const Ref<Scene> scene = asScene ? Ref<Scene>(asScene) : make<Scene>();
    if (!asScene) {
        place(*root);
        scene->addChild(root);
    }
    Scene::show(scene);
    Scene::replacePending();

    Player* player = Player::of(root);
    if (!sequence.empty() && !player->run(sequence)) {
        std::cerr << "No sequence \"" << sequence << "\". There are:\n";
        for (const SequenceInfo& info : player->sequences())
            std::cerr << "  " << info.name << " (" << info.length << " s)\n";
        return false;
    }
    player->chain(sequence, "");
    Engine::run(options.time >= 0 ? options.time : player->length(sequence));
    return Surface::attached()->picture().savePng(fs::absolute(out));
}

bool drawAll(const Options& options)
{
    // This copy is read only for the names of its sequences; draw reads its own.
    const Ref<Node> root = UIFile::read(options.file, ClassTable().allowUnknown());
    if (!root)
        return false;
    fs::create_directories(options.allSequences);
    bool isDrawn = true;
    // &= does not stop at a failure, so the other pictures are still tried, and one failure is
    // enough for the result to be false. --time still applies to each, while --sequence and --out
    // are ignored.
    for (const SequenceInfo& info : Player::of(root)->sequences())
        isDrawn &= draw(options, info.name, options.allSequences + "/" + info.name + ".png");
    return isDrawn;
}

} // namespace

int main(int count, char** arguments)
{
    Options options;
    if (!read(options, count, arguments)) {
        std::cerr << kUsage;
        // 2 is for a wrong call, 1 for a picture that could not be made.
        return 2;
    }
    std::vector<std::string> paths;
    addFolders(paths, RESOURCES);
    addFolders(paths, PACKAGE);
    Files::setSearchPaths(paths);
    if (fs::exists(options.file))
        options.file = fs::absolute(options.file);

    // Frame and surface share this size, and it has the proportions of the design, so stretching
    // distorts nothing.
    const Size pixels{options.design.width * kPixelFactor, options.design.height * kPixelFactor};
    View::setFrameSize(pixels);
    View::setDesignSize(options.design, View::Fit::Stretch);
    View::setPixelFactor(kPixelFactor);
    View::setClearColor(kBackground);
    Clock::hold(0);
    const std::unique_ptr<Surface> surface = Surface::offScreen(pixels);
    if (!surface) {
        std::cerr << "This machine cannot draw.\n";
        return 1;
    }
    Surface::attach(surface.get());
    const bool isDrawn =
        options.allSequences.empty() ? draw(options, options.sequence, options.out) : drawAll(options);
    // attach got a bare pointer, so the surface is detached before its owner destroys it on
    // return.
    Surface::attach(nullptr);
    Engine::reset();
    return isDrawn ? 0 : 1;
}
