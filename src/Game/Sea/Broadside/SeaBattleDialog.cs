using System.Collections;

namespace Velmora.Game;

/// <summary>What the captains call across the water before it begins. Each line pushes the one before it up and away.</summary>
public sealed class SeaBattleDialog : Component
{
    const float auto_next_interval = 0.4f, slides = 0.5f, speed = 300;

    CorpsDialogTable.stCorpsDialogItem[] talkDatas = [];
    Node itemOrigin = null!;
    Node? lastTalkItem, currentTalkItem;
    TextShowController? typing;
    Routine? line;
    int nextTalk;
    float mAutoNextTime;
    bool isTalking;

    static SeaBattleShipCtrl? Crew => SeaBattleCtrl.Instance?.LeftShip;

    /// <summary>The last line has had its time.</summary>
    public bool IsEnd => talkDatas.Length == 0 || nextTalk > talkDatas.Length;

    /// <returns>False when there is no such talk.</returns>
    public bool FetchDialogData(int dialogid)
    {
        var items = DataTableMgr.Instance.GetCorpsDialogTable(dialogid)?.Items;
        talkDatas = [.. items?.OrderBy(entry => entry.Key).Select(entry => entry.Value) ?? []];
        return talkDatas.Length > 0;
    }

    protected override void OnStart()
    {
        (itemOrigin = Node.Find("Item")!).Active = false;
        Node.Find<Button>("BtnNext")?.Clicked.Add(OnClick);
        nextTalk = 1;
        Play(0);
    }

    public void Play(int idx)
    {
        line?.Stop();
        isTalking = idx < talkDatas.Length;
        if (isTalking) line = Run(Talk(talkDatas[idx]));
    }

    IEnumerator Talk(CorpsDialogTable.stCorpsDialogItem words)
    {
        lastTalkItem.IfAlive()?.Destroy();
        (lastTalkItem, currentTalkItem) = (currentTalkItem, itemOrigin.Copy(Node));
        var speaker = GetRoleId(words.CorpsID);
        currentTalkItem.Find<Picture>("TalkRole/ImgRole")?.Sprite = UIUtility.LoadRoleHalfBody(speaker);
        var title = words.Title is { Length: > 0 } given ? given : PlayerActorUtil.GetRoleName(speaker) + ":";
        currentTalkItem.Find<Label>("Title")?.Text = title;
        for (var time = 0f; time < slides && lastTalkItem.IfAlive()?.NeedBox() is { } box; time += Clock.Delta)
        {
            box.Place += new System.Numerics.Vector2(0, speed * Clock.Delta);
            yield return null;
        }
        currentTalkItem.Active = true;
        typing = currentTalkItem.Find("Content")?.Need<TextShowController>();
        var (text, from) = (words.Content ?? "", Clock.Now);
        typing?.Type(text);
        while (typing is { IsEnd: false }) yield return null;
        // It has been read while it was written, but not to its end.
        var unread = text.ReadingTime(0) - (float)(Clock.Now - from);
        (isTalking, typing, mAutoNextTime) = (false, null, Math.Max(auto_next_interval, unread));
    }

    /// <summary>0 is anyone of the own crew, a small number one of them, a larger one somebody else.</summary>
    public static int GetRoleId(int talkDataId)
    {
        var crew = Crew?.Fighters ?? [];
        if (crew.Count == 0 || talkDataId > crew.Count) return talkDataId;
        return crew[talkDataId == 0 ? RandUtils.Rand(0, crew.Count) : talkDataId - 1].actor.ID;
    }

    protected override void OnFrame() { if (!isTalking && (mAutoNextTime -= Clock.Delta) < 0) Next(); }
    void Next() => Play(nextTalk++);

    /// <summary>A touch shows all of a line, another one goes on.</summary>
    public void OnClick() { if (!isTalking) Next(); else typing?.ShowImmediately(); }
}
