#include "Shell/DownloadPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DdrMgr.h"
#include "Farm/StageInterface.h"
#include "Toolkit/toolkitClasses.h"

#include <iterator>
#include <sstream>

namespace {

constexpr const char* kUnits[] = {"B", "KB", "MB", "GB"};

void write(Label* label, const std::string& text)
{
    if (label)
        label->setString(text);
}

} // namespace

Ref<DownloadPopup> DownloadPopup::createFromUIFile()
{
    auto popup = UIFile::readAs<DownloadPopup>("loading_download_popup",
                                               toolkitClasses().add<DownloadPopup>("DownloadPopup"));
    if (!popup)
        logAssert("DownloadPopup loading failed.");
    return popup;
}

bool DownloadPopup::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(
        name, node,
        {{"lbl_description", m_description}, {"lbl_size", m_size}, {"lbl_tip", m_tip}, {"lbl_ok", m_ok}});
}

PressHandler DownloadPopup::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this, {{"onOk", &DownloadPopup::onOk}});
}

void DownloadPopup::onUIFileLoaded(Node*)
{
    const std::string& ok = STR::get("OK");
    write(m_ok, ok.empty() ? "OK" : ok);
    write(m_description, STR::get("DOWNLOAD_POPUP_MSG"));
    write(m_tip, STR::get("DOWNLOAD_POPUP_TIP"));
    const auto size =
        size_to_str::convert(static_cast<std::uint64_t>(DdrMgr::instance()->getTotalDownloadSize()));
    write(m_size, size.number + " " + size.unit);
}

void DownloadPopup::onOk()
{
    if (StageInterface::m_instance)
        StageInterface::m_instance->onDdrInitialized();
    removeFromParent();
}

size_to_str::Size size_to_str::convert(std::uint64_t bytes)
{
    std::size_t unit = 0;
    std::uint64_t whole = bytes, rest = 0;
    while (whole >= 1024 && unit + 1 < std::size(kUnits)) {
        rest = whole % 1024;
        whole /= 1024;
        ++unit;
    }
    const double amount = static_cast<double>(whole) + static_cast<double>(rest) / 1024;
    std::ostringstream number;
    number << static_cast<double>(static_cast<std::uint64_t>(amount * 100 + 0.5)) / 100;
    return {number.str(), kUnits[unit]};
}
