using System.Numerics;

namespace Velmora.Game;

/// <summary>Somebody in a small window of a page, as he stands and breathes. There is one at a time: the last who was asked for.</summary>
sealed class CaptainPortrait(UIBasePage page) : IDisposable
{
    const int size = 256;
    // Far from everything else that has a shape.
    static readonly Vector3 place = new(-3000, -3000, 0);

    Node? stage, model;
    Picture? window;
    int shown;

    /// <summary>Until he has come, and where another one stands now, there is his picture.</summary>
    public void Show(PlayerActor who, Picture picture)
    {
        if (shown == who.ID && window == picture) return;
        Looks.Put(picture, Looks.Heroes, who.IconName);
        var before = window;
        if (before.IsAlive() && before != picture) before.Texture = null;
        (shown, window) = (who.ID, picture);
        if (who.AvatarData is not { prefab: var name }) return;
        Load.Model($"monster/{name.ToLowerInvariant()}", name).For(page, made =>
        {
            if (made is null) return;
            if (shown != who.ID || !picture.IsAlive()) { made.Destroy(); return; }
            Stand(made);
        });
    }

    void Stand(Node made)
    {
        model.IfAlive()?.Destroy();
        stage ??= Stage();
        model = made;
        made.SetParent(stage, keepWorld: false);
        (made.LocalPosition, made.LocalAngles) = (new(0, -1.25f, 1), new(0, 200, 0));
        window!.Texture = stage.Get<Camera>()!.Target;
    }

    static Node Stage()
    {
        var node = new Node("AdventurePortrait") { Position = place };
        node.Add(new Camera { Clear = Clear.Colour, Background = default, Size = 0.72f, Near = -5, Far = 20, Target = new(size, size) });
        return node;
    }

    public void Dispose()
    {
        window.IfAlive()?.Texture = null;
        stage.IfAlive()?.Destroy();
        (stage, model, shown) = (null, null, 0);
    }
}
