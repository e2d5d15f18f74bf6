using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// What pages and scripts do with widgets all day. A target is a node and a path below it; an empty path means the node itself.
/// What is missing is passed over in silence and gives null.
/// </summary>
public static partial class UIUtility
{
    public static LocalPlayerInfoData playerInfo => GameMgr.Player;

    static Node? At(Node? top, string? path) => !top.IsAlive() ? null : string.IsNullOrEmpty(path) ? top : top.Find(path);
    static T? At<T>(Node? top, string? path) where T : class => At(top, path)?.Get<T>();

    /// <summary>Where no path leads, the node is looked for at any depth.</summary>
    public static Node? FindChildByName(Node? go, string? name)
    {
        if (!go.IsAlive() || string.IsNullOrEmpty(name)) return null;
        if (go.Find(name) is { } found) return found;
        foreach (var child in go.Children) if (FindChildByName(child, name) is { } below) return below;
        return null;
    }

    public static Node? SetVisible(Node? top, string? path, bool visible)
    {
        var target = At(top, path);
        if (target is not null) target.Active = visible;
        return target;
    }

    public static void SetGameObjectActive(object? obj, bool bActive) { if (obj is Node { IsAlive: true } node) node.Active = bActive; }
    public static void SetChildVisible(Node? parent, bool visible)
    {
        foreach (var child in parent.IfAlive()?.Children.ToArray() ?? []) child.Active = visible;
    }

    /// <summary>Leaves the own switch alone when the target is seen, or not seen, already.</summary>
    public static Node? SetChildActive(Node? top, string? path, bool visible)
    {
        var target = At(top, path);
        if (target is not null && target.IsActive != visible) target.Active = visible;
        return target;
    }

    /// <summary>Off and on again: animations and effects below begin anew.</summary>
    public static Node? ReactiveChild(Node? top, string? path)
    {
        var target = At(top, path);
        if (target is not null) { target.Active = false; target.Active = true; }
        return target;
    }

    static void Show(Component widget, bool autoActive) { if (autoActive && !widget.Node.IsActive) widget.Node.Active = true; }

    public static Label? FillText(Node? top, string? path, string? text, bool autoActive = false)
    {
        if (At(top, path) is not { } target) return null;
        var label = target.Get<Label>();
        if (target.Get<ITypewriter>() is { } writer)
        {
            writer.Content = text ?? "";
            if (autoActive) target.Active = true;
        }
        else if (label is not null)
        {
            label.Text = text;
            Show(label, autoActive);
        }
        return label;
    }
    public static Label? FillTextGo(Node? top, string? path, string? text, bool autoActive = false) =>
        FillText(top, path, text, autoActive);
    public static void FillTextColor(Node? top, string? path, string? text, Colour color)
    {
        if (FillText(top, path, text, true) is { } label) label.Colour = color;
    }

    public static Picture? FillImage(Node? top, string? path, Sprite? sprite, bool autoActive = false)
    {
        if (At<Picture>(top, path) is not { } picture) return null;
        picture.Sprite = sprite;
        Show(picture, autoActive);
        return picture;
    }

    /// <summary>Shows a sprite at once if its package is open, otherwise when it has come. The latest wish for a picture counts.</summary>
    public static void SyncSetImage(Picture? img, string package, string assetname) => Looks.Put(img, package, assetname);

    public static void DestroyObject(object? go) { if (go is Node node) node.Destroy(); else (go as Component)?.Destroy(); }
    public static void DestroyComponent(Component? comp) => comp?.Destroy();

    /// <summary>Copies of a template beside it, named after it and counted from 0. The template itself may be the first.</summary>
    public static Node[] InstantiateGameObject(Node original, int count, bool originalActive)
    {
        var made = new Node[Math.Max(0, count)];
        var name = original.Name;
        for (var i = 0; i < made.Length; i++)
        {
            var own = originalActive && i == 0;
            made[i] = own ? original : original.Copy(original.Parent, active: false);
            if (!own) made[i].LocalScale = Vector3.One;
            made[i].Name = name + i;
            made[i].Active = true;
        }
        return made;
    }

    public static bool IsValid(object? obj) => obj is IMortal { IsAlive: true };
    public static int IsValidObject(object? obj) => IsValid(obj) ? 1 : 0;
}

/// <summary>Writes a text letter by letter on the label beside it.</summary>
public interface ITypewriter { string Content { set; } }
