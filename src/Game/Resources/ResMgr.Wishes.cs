namespace Velmora.Game;

// Loads with an owner are not counted among the six: most of them are pictures, and a page shows them all at once.
partial class ResMgr
{
    readonly List<Load> wishes = [];

    internal void Add(Load wish)
    {
        wishes.Add(wish);
        LoadTrackMgr.Instance.AddAutoTrackTask(wish.Id = s_TaskSeq++);
    }

    internal void Drop(object owner)
    {
        foreach (var wish in wishes.ToArray()) if (wish.IsFor(owner)) wish.Drop();
    }

    /// <summary>Pictures or parts of a page are still on their way.</summary>
    internal bool IsFilling(Node page) => wishes.Exists(wish => wish.IsMissedOn(page));

    void DropWishes() { foreach (var wish in wishes.ToArray()) wish.Drop(); }

    void StepWishes()
    {
        // Answers may bring new wishes, or end the manager.
        for (int i = 0, count = wishes.Count; i < Math.Min(count, wishes.Count); i++) wishes[i].Step();
        wishes.RemoveAll(wish => wish.Done);
    }
}
