using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// The rows of speakers, and the pictures behind what is told.
partial class UIDialogController
{
    const double patience = 2, forPeople = 30;

    /// <summary>Waits for the picture of a speaker. What comes too late is not wanted any more.</summary>
    IEnumerator Bring(string name, Action<Node> take)
    {
        var waits = true;
        Load.One("ui/dialog/" + name, name, Body).For(this, made =>
        {
            if (!waits) made?.Destroy();
            else if (made is not null)
            {
                (made.Name, made.Active) = (name, false);
                if (!DeviceInfo.bWideScreen && Bottom is { } panel && made.Find("imgHalfBody")?.NeedBox() is { } body)
                    body.Place = body.Place with { Y = (panel.NeedBox().Place.Y - body.Height) / 3 };
                take(made);
            }
            waits = false;
        });
        yield return Wait.Until(() => !waits, forPeople);
        waits = false;
    }

    /// <summary>Whoever speaks stands nearest to the middle of his side; somebody alone stands in it.</summary>
    IEnumerator DoHalfBodyTranslate(Node asset, int side)
    {
        var isNew = !asset.Active;
        leftRoles.Remove(asset);
        rightRoles.Remove(asset);
        (side == 0 ? leftRoles : rightRoles).Add(asset);
        var box = asset.NeedBox();
        (box.AnchorMin, box.AnchorMax, box.Pivot) = (default, default, new(0.5f, 0));
        asset.LocalScale = new(side == 0 ? 1 : -1, 1, 1);
        asset.MoveToLast();
        var alone = leftRoles.Count + rightRoles.Count == 1;
        if (isNew)
        {
            box.Place = alone ? new(Drawing.Width / 2, -entrance)
                : new(side == 0 ? -halfBodyGridStart : Drawing.Width + halfBodyGridStart, 0);
            asset.Active = true;
        }
        if (alone) { if (isNew) Move(asset, Drawing.Width / 2); }
        else
        {
            foreach (var (place, role) in leftRoles.Index()) Move(role, halfBodyGridStart + halfBodyGridInterval * place);
            foreach (var (place, role) in rightRoles.Index()) Move(role, Drawing.Width - halfBodyGridStart - halfBodyGridInterval * place);
        }
        while (moveCount > 0) yield return null;
    }

    void Move(Node asset, float x)
    {
        var (from, to) = (asset.NeedBox().Place, new Vector2(x, 0));
        if (from == to) return;
        moveCount++;
        Tween.Run(this, halfBodyMoveTime, share =>
        {
            if (asset.IsAlive) asset.NeedBox().Place = Vector2.Lerp(from, to, share);
            if (share >= 1) moveCount--;
        }, Ease.Linear);
    }

    IEnumerator DoFadeinStoryBg(Picture ground, string package, string name, TalkData line)
    {
        Sprite? picture = null;
        Load.Picture(package, name).For(this, arrived => picture = arrived);
        yield return Wait.Until(() => picture is not null, patience);
        if (picture is null || line.GetIntOpt("bgfadetype") != 0) yield break;
        int Margin(string side, int usual) => line.HasOpt(side) ? line.GetIntOpt(side) : usual;
        const int band = 93;
        ground.Node.NeedBox().Fill(Margin("bgleft", 0), Margin("bgup", band), Margin("bgright", 0), Margin("bgdown", band));
        (ground.Sprite, ground.Colour) = (picture, Colour.White.Fade(0));
        ground.Node.Active = true;
        yield return Tween.Run(this, defaultFadeBgTime, share => ground.Colour = Colour.White.Fade(share), Ease.Linear, real: false);
    }
}
