using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Velmora.Game;

/// <summary>The strip at the top of the screen through which the notices of the operator run.</summary>
sealed class Notices(UIManager pages)
{
    /// <summary>Units a second.</summary>
    const float speed = 30;

    Node? bar;
    Box strip = null!;
    Label text = null!;
    float place, left;
    bool running;

    [MemberNotNullWhen(true, nameof(bar))] public bool IsShown => bar is { IsAlive: true, Active: true };

    static BroadMessageMgr Queue => BroadMessageMgr.Instance;

    public void Arrived()
    {
        if (bar.IsAlive()) { Refresh(); return; }
        Load.One("ui/notice", "NoticeUIPage", pages.UIRoot).Into(this, made =>
        {
            if ((bar = made) is null) return;
            var surface = bar.Need<Surface>();
            (surface.Override, surface.SortOrder) = (true, 100);
            strip = bar.Find("Down")!.NeedBox();
            text = bar.Find<Label>("Down/LblNotice")!;
            bar.Active = false;
            Refresh();
        });
    }

    void Refresh()
    {
        if (!bar!.Active && Queue.GetGMNoticeCount() > 0) bar.Active = true;
    }

    public void Step(float seconds)
    {
        if (!IsShown) return;
        if (!running)
        {
            // A notice whose time is not over runs once more before the next one.
            if (left <= 0) text.Text = Queue.GetHeadGMNotice(out left) ?? "";
            var width = text.WantedWidth;
            text.Box.Size = new(width, text.Box.Height);
            place = strip.Width + 10;
            running = true;
        }
        left -= seconds;
        place -= speed * seconds;
        text.Box.PlaceAt(place, 0, text.Box.Width, strip.Height);
        if (place > -text.Box.Width - 40) return;
        running = false;
        if (Queue.GetGMNoticeCount() == 0) bar.Active = false;
    }
}

partial class UIManager
{
    Notices notices = null!;
    /// <summary>While a notice runs, news that come by themselves stand so much lower.</summary>
    internal float UnderNotices => notices.IsShown ? 78 : 0;

    /// <summary>Opens a private talk with another player.</summary>
    /// <param name="portrait">His, when the page that leads there knows it.</param>
    public void Whisper(int playerId, string name, int portrait = 0)
    {
        if (portrait > 0) ChatDataMgr.Instance.Meet(playerId, portrait);
        if (playerId == GameMgr.Player.ID) MessagePopUp(KeywordsMgr.T("CHAT_NOT_SELF"));
        else if (ChatDataMgr.Instance.IsForbiddenPlayer(playerId)) MessagePopUp(KeywordsMgr.T("CHAT_FORBIDDEN_PLAYER"));
        else if (stack.FindLastIndex(page => page.PageID == PAGE_ID_PUBLIC_CHAT) is >= 0 and var chat)
        {
            // Nobody would see the talk below them.
            foreach (var over in stack.Skip(chat + 1).Reverse().ToArray()) CloseOpenPage(over.PageID);
            EventMgr.Raise(EID_CHAT_ADD_PRIVATE_PLAYER, new Dictionary<string, object> { ["playerId"] = playerId, ["name"] = name });
        }
        else OpenPage(PAGE_ID_PUBLIC_CHAT, new() { ["overlap"] = true, ["channel"] = 3, ["playerId"] = playerId, ["name"] = name });
    }

    // Dialogues of the story.
    public void PerformDialog(int dialogId) => DialogManager.Instance.PlayDialog(dialogId);
    /// <summary>The function is called with its table and the id when the dialogue has ended.</summary>
    public void PerformLuaDialog(int dialogId, LuaTable? table, Action<LuaTable?, int>? cb) =>
        DialogManager.Instance.PlayDialog(dialogId, id => cb?.Invoke(table, id));
    public void StopCurrentDialog() => DialogManager.Instance.StopDialog();
    public bool IsDoingDialog => DialogManager.Instance.IsDoingDialog;

    /// <summary>Scenes ask for dialogues themselves; one in each frame is heard.</summary>
    void ServeScenes()
    {
        while (DialogProxy.ToDoDialogQueue.TryDequeue(out var proxy))
        {
            if (!proxy.IsAlive) continue;
            Run(DoProxyDialog(proxy));
            return;
        }
    }

    public IEnumerator DoProxyDialog(DialogProxy proxy)
    {
        if (proxy.dialogid < 1) yield break;
        var (talk, stops) = (DialogManager.Instance, DialogManager.Instance.Stops);
        proxy.OnDialogStart();
        while (IsDoingDialog) yield return null;
        if (proxy.IsAlive && talk.Stops == stops) PerformDialog(proxy.dialogid);
        while (IsDoingDialog) yield return null;
        if (proxy.IsAlive) proxy.OnDialogEnd();
    }
}
