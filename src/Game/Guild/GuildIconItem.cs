namespace Velmora.Game;

/// <summary>The flag of a guild: the name of its picture, and its colour as "#RRGGBB".</summary>
[Scripted]
public record struct GuildFlagItem(string IconName, string Color)
{
    public const string UsualColour = "#F74737FF";
}

/// <summary>An icon that a guild may choose, and what opens it.</summary>
[Scripted]
public sealed class GuildIconItem(int id, string des, int openParam, int openRequire, string iconName)
{
    public const int TypeFree = 0, TypeLevel = 1, TypeVip = 2;
    internal const string Package = "res/guildatlas", Usual = "icon-Guild_flag01";

    public int ID => id;
    public string Des => des;
    public int OpenParam => openParam;
    public int OpenRequire => openRequire;
    public string IconName => iconName;

    public bool IsUnLocked() => HeadProtraitOpenTable.IsOpen(openRequire, openParam,
        GameMgr.Player.GuildMgr.CurGuildItem?.GuildLevel ?? -1, GameMgr.Player.VIPLv);
    public string UnLockDes => (openRequire switch
    {
        TypeVip => KeywordsMgr.T("MSG_GUILD_ICON_PATRON"),
        TypeLevel => KeywordsMgr.T("MSG_GUILD_ICON_LEVEL"),
        _ => "",
    }).Fill(openParam);
    public Sprite? LoadSprite() => UIUtility.LoadSprite(Package, iconName) ?? UIUtility.LoadSprite(Package, Usual);
}
