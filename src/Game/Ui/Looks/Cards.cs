namespace Velmora.Game;

/// <summary>The cell of an item. Each of its parts is there or not: ImgIcon, ImgFrame, LblNumber, LblName, GrpStar.</summary>
[Scripted]
public static class ItemCell
{
    /// <param name="count">What the corner says; without it, how many there are, where that matters.</param>
    /// <param name="tap">What a touch does; without it, it tells what the item is.</param>
    public static void Fill(Node? cell, VirtualItem? item, string? count = null, Action? tap = null)
    {
        if (!cell.IsAlive()) return;
        Looks.Icon(cell.Find<Picture>("ImgIcon"), item);
        Looks.Frame(cell.Find<Picture>("ImgFrame"), item);
        var single = item is null || Goods.IsPiece(item.Type);
        cell.Find<Label>("LblNumber")?.Text = count ?? (single ? "" : ShortNumber.Thousands(item!.Count));
        cell.Find<Label>("LblName")?.Text = item is null ? "" : Quality.Coloured(item);
        if (item is null) cell.Find("GrpStar")?.Active = false;
        Tap(cell, tap ?? (item is { ID: var id } ? () => UIMessage.Instance.ShowDetailInfoByID(id, cell) : () => { }));
    }

    /// <summary>What may lie in a chest: a cell for each thing, with ImgItem and ImgFrame, and none for the rest.</summary>
    /// <param name="also">Fills what else a cell shows.</param>
    internal static void Inside(Node cells, int[] things, Action<Node, int>? also = null)
    {
        foreach (var (place, cell) in cells.Children.Index())
        {
            cell.Active = place < things.Length;
            if (!cell.Active) continue;
            var id = things[place];
            UIUtility.FillIcon(id, cell.Find<Picture>("ImgItem"));
            UIUtility.FillFrameByID(id, cell.Find<Picture>("ImgFrame"));
            cell.Find("Amount")?.Active = false;
            also?.Invoke(cell, id);
            Tap(cell, () => UIMessage.Instance.ShowDetailInfoByID(id, cell));
        }
    }

    internal static void Tap(Node cell, Action tap)
    {
        if (cell.Above<UIBasePage>() is not { } page) return;
        if (cell.Get<Button>() is { } button) page.SetButtonEventListener(button, tap); else page.SetButtonEventListener(cell, tap);
    }
}

/// <summary>What is shown of a hero, be it the player's own, an enemy's or one of a record.</summary>
[Scripted]
public sealed record HeroLook(string Icon, string Frame, string Name, int Quality, int Star, int Level, int Kind)
{
    public static HeroLook Of(int id, int quality, int star, int level) =>
        new(DataTableMgr.Instance.GetItemTable(id)?.Icon ?? "", Looks.HeroFrameName(quality), PlayerActorUtil.GetRoleName(id), quality,
            star, level, PlayerActorUtil.GetRoleCharacterType(id));
}

/// <summary>The card of a hero. Each of its parts is there or not: ImgFellow, ImgFrame, GrpStar, Level, Kind, Flag, LblName.</summary>
public static class HeroCard
{
    /// <param name="owned">The others are grey and have no level.</param>
    /// <param name="flag">1 for an adjutant, 2 for one in the line-up.</param>
    /// <param name="piece">One that is not owned looks like a piece of the hero.</param>
    public static void Fill(Node? card, PlayerActor? hero, bool owned = true, int flag = 0, Action? tap = null, bool piece = false) =>
        Fill(card, hero is null ? (HeroLook?)null
            : new HeroLook(hero.IconName, Looks.FrameName(hero), hero.Name, hero.Quality, hero.Star, hero.Level, hero.CharacterType),
            owned, flag, tap, piece);

    public static void Fill(Node? card, HeroLook? hero, bool owned = true, int flag = 0, Action? tap = null, bool piece = false)
    {
        if (!card.IsAlive()) return;
        if (card.Find<Picture>("ImgFellow") is { } face)
        {
            if (hero is null) face.Sprite = null; else Looks.Put(face, Looks.Heroes, hero.Icon);
            face.Grey = !owned;
        }
        if (card.Find<Picture>("ImgFrame") is { } frame)
        {
            if (hero is not null && piece && !owned) Looks.PieceOfFrame(frame, hero.Quality);
            else Looks.Put(frame, Looks.Frames, hero?.Frame ?? "frame-item");
            frame.Grey = !owned;
        }
        Looks.Stars(card.Find("GrpStar"), hero?.Star ?? 0);
        var level = owned && hero is { Level: > 0 };
        card.Find<Label>("Level")?.Text = level ? $"{hero!.Level}" : "";
        card.Find("LevelGround")?.Active = level;
        card.Find<Label>("LblName")?.Text = hero?.Name ?? "";
        card.Find("Kind")?.Active = hero is not null;
        if (hero is not null) Looks.Kind(card.Find<Picture>("Kind"), hero.Kind);
        if (card.Find<Picture>("Flag") is { } banner)
        {
            banner.Node.Active = flag > 0;
            if (flag > 0) Load.Picture("res/atlas_adjutant", flag == 2 ? "Adjutan_bar_yisz" : "Adjutan_bar_yism").Into(banner);
        }
        if (tap is not null) ItemCell.Tap(card, tap);
    }
}

/// <summary>What something costs: the parts of an item below "Item" or in the cell itself, and LblNumber with held and needed.</summary>
public static class CostCell
{
    /// <returns>Whether the player has enough.</returns>
    public static bool Fill(Node? cell, ItemData need, int times = 1)
    {
        var (held, needed) = (Costs.Held(need.ID, need.Type), (long)need.Count * times);
        if (!cell.IsAlive()) return held >= needed;
        var item = VirtualItem.Creator(need);
        // Who lacks something is shown the way to it.
        ItemCell.Fill(cell.Find("Item") ?? cell, item, "",
            held < needed ? () => new Costs.Lack(need.ID, need.Type, held, needed).Offer() : null);
        // Ten million gulls and more would lie on the next cell.
        var told = held < 10_000_000 ? ShortNumber.Thousands(held) : ShortNumber.Money(held);
        cell.Find<Label>("LblNumber")?.Text = $"<color={(held < needed ? FontColorInfo.Red : FontColorInfo.Green)}>{told}</color>/{needed}";
        return held >= needed;
    }
}
