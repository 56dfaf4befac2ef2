#include "Shell/DownloadPopup.h"

#include "Data/DdrMgr.h"
#include "Modes/StageInterface.h"
#include "Toolkit/readUI.h"

#include <iterator>
#include <sstream>

namespace {

constexpr const char* kUnits[] = {"B", "KB", "MB", "GB"};

} // namespace

Ref<DownloadPopup> DownloadPopup::createFromUIFile()
{
    return readUI<DownloadPopup>("loading_download_popup");
}

void DownloadPopup::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    const auto size =
        size_to_str::convert(static_cast<std::uint64_t>(DdrMgr::instance()->getTotalDownloadSize()));
    m_size->setString(size.number + " " + size.unit);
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
