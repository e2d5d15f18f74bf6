namespace Velmora.Game;

/// <summary>How large and where each page shows a hero's model.</summary>
[Awaits("the places of models on pages")]
public static partial class AvatarSizeData
{
    public static void SetAvatarScale(int pageId, string avatarName, Node avatar) { }
}
