namespace Velmora.Game;

/// <summary>The small card of somebody who fights: his face, level, kind and stars. Each of its parts is there or not.</summary>
[Scripted]
public sealed class ActorItemUI : Component
{
    public void SetActor(PlayerActor actor, bool assist, bool captain)
    {
        Node.Find("ImgCaptain")?.Active = captain;
        Node.Find("LblAssitFighting")?.Active = assist;
        Node.Get<TipsEvent>()?.player = actor;
        if (Node.Find<Picture>("ImgHero") is { } face) Looks.Put(face, Looks.Heroes, actor.IconName);
        if (Node.Find<Picture>("ImgFrame") is { } frame) Looks.Frame(frame, actor);
        (Node.Find<Label>("ImgLevelBg/LblNumberLevel") ?? Node.Find<Label>("LblLevel"))?.Text = $"{actor.Level}";
        if (Node.Find<Picture>("LblKind") is { } kind) UIUtility.FillFellowMainAttributeIcon(actor, kind);
        Looks.Stars(Node.Find("GrpFellowStar") ?? Node.Find("GrpStar"), actor.Star);
    }

    /// <summary>Fills the card, or hides it for nobody.</summary>
    internal static void Fill(Node? card, PlayerActor? actor, bool assist = false, bool captain = false)
    {
        if (!card.IsAlive()) return;
        card.Active = actor is not null;
        if (actor is not null) card.Need<ActorItemUI>().SetActor(actor, assist, captain);
    }
}
