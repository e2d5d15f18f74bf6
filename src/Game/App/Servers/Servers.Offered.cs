using System.Globalization;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LocalPlayerInfoData
{
    public string NoticeTitle => "";
    public string NoticeContent => "";
}
