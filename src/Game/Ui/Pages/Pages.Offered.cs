using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class CoreDialogEvent
{
    public int ButtonID => btnId;
}

partial class CorePageEvent
{
    /// <summary>What the page was closed with.</summary>
    public JsonValue? EventData => eventData;
}

partial class UIAnimationEvent
{
    public void EmptyEvent() { }
}

partial class UIBasePage
{
    /// <summary>For a bar of the page's own: its amounts follow the player's, and its way back closes the page.</summary>
    public void InitAutoRefreshTopMenu(Node? topMenu)
    {
        InitMenu(topMenu);
        FillMenu(topMenu);
    }

    public string GetCurrencyNum(int num) => ShortNumber.Money(num);

    /// <summary>For the icons of items.</summary>
    public void OnCilckShowItemInfo(Button btn, int id) => UIMessage.Instance.ShowDetailInfoByID(id, btn.Node);

    public void AddInputFieldEventListener(Field? inputField, Action<LuaTable?, string> listener)
    {
        if (!inputField.IsAlive()) return;
        listened.Add(inputField);
        inputField.Changed.Add(text => listener(LuaPage, text));
    }

    // Places are those of the pointer on the canvas.
    public void AddBeginDragListener(Node? go, Action<LuaTable?, Vector2> listener) => Follow(go?.Need<DragListener>().Began, listener);

    public void AddDragListener(Node? go, Action<LuaTable?, Vector2> listener) => Follow(go?.Need<DragListener>().Dragged, listener);
    public void AddEndDragListener(Node? go, Action<LuaTable?, Vector2> listener) => Follow(go?.Need<DragListener>().Ended, listener);
    public void RemoveAllButtonListeners(Button? btn) => btn.IfAlive()?.Clicked.Clear();

    /// <summary>Tells the listeners of a toggle without switching it.</summary>
    public void InvokeToggle(Toggle? tog, bool isOn) => tog.IfAlive()?.Changed.Raise(isOn);

    public void FillOutLine(Label? go, Colour outLineColor) => go.IfAlive()?.RimColour = outLineColor;
    public void FillNumber(Label? lbl, long num) => FillText(lbl, GetNumString(num));

    /// <summary>The number needed, red if the player has less.</summary>
    public void FillCostItemText(Label? lbl, VirtualItem? item)
    {
        var colour = item is null ? FontColorInfo.White
            : Player.GetItemCount(item.ID, item.Type) >= item.Count ? FontColorInfo.Green : FontColorInfo.Red;
        FillText(lbl, $"<color={colour}>{item?.Count ?? 0}</color>");
    }

    /// <summary>Scripts call it after filling a list with grey pictures. Those are clipped like all others.</summary>
    public void ReSetGreyField(Node? go) { }

    public void ActiveGo(Node? go) => go.IfAlive()?.Active = true;
    public Button[]? GetAllButtons(bool includeInactive) => PageBody?.Below<Button>(includeInactive).ToArray();
    public Toggle[]? GetAllToggles(bool includeInactive) => PageBody?.Below<Toggle>(includeInactive).ToArray();

    /// <summary>Scripts still call it; surfaces below a page follow it by themselves.</summary>
    public void UpdateChildCanvasStatus() { }
}

partial class UIEventTriggerListener
{
    /// <summary>The last event anywhere: where the pointer is, and how far it has come.</summary>
    public static PointerEvent currentEventData => World.Current.Interface.Pointer.Last;

    public Signal<PointerEvent> onPointerDown => go.Need<PointerListener>().Pressed;
    public Signal<PointerEvent> onPointerUp => go.Need<PointerListener>().Released;
    public Signal<PointerEvent> onBeginDrag => go.Need<DragListener>().Began;
    public Signal<PointerEvent> onDrag => go.Need<DragListener>().Dragged;
    public Signal<PointerEvent> onEndDrag => go.Need<DragListener>().Ended;
}

partial class UIManager
{
    public Node? UI3DRoot => World.Scenes.FindActive("3DUIRoot");
    public void SetMainScreenState(bool b) => scenery.ShowMainScreen(b);

    /// <summary>Takes the colour out of everything on screen.</summary>
    public void SetCameraGrey(bool b)
    {
        greyEye ??= new Node("UICamera", Node, active: false).Add(new Camera
        {
            DrawsInterface = true, Clear = Clear.Depth, Depth = Drawing.InterfaceDepth,
        });
        greyEye.Node.Need<CameraGrey>();
        greyEye.Node.Active = b;
    }

    /// <summary>0 lets others open, whatever has become of the page on its way.</summary>
    public void SetPageState(int state) { if (state == 0) opening = null; }

    public bool CurrentScreenIsOpened => CurrentScreen is { IsOpened: true };
    public bool CurrentScreenIsShow => CurrentScreen is { IsShow: true };
    public void CloseOpeningScreen() => End(OpeningScreen);
    public bool ExistOpenUI => ExistPage || ExistScreen;

    /// <summary>Kept for the scripts.</summary>
    public bool IsSkipUIAction { get; set; }

    public UIBasePage? GetStackPage(int pageUniqueID) => stack.FindLast(page => page.PageUniqueID == pageUniqueID);
    public void OnBtnBack2() => OnBtnBack();

    /// <summary>Shows a picture that somebody has put behind everything, as "Background".</summary>
    public void ShowBackground() => Node.Find("Background")?.Active = true;
}

partial class UIMessage
{
    /// <summary>The gains among records of the server.</summary>
    public void MessagePopUpProtoItems(JsonValue json) =>
        MessagePopUp(Array.ConvertAll(RewardProcess.GetDiffRewardsForShow(ProtoItemInfo.ParseArray(json), null, RewardFrom.Buy, 0),
            item => VirtualItem.Creator(item.item_id, item.item_type, item.item_num)));
}

partial class UITipsMgr
{
    /// <summary>What is in a box, whether it can be opened yet or not.</summary>
    public void OpenViewRewardBoxDlg(string title, int activityId, int rewardId, int state, int boxId, int day) =>
        Pages.OpenPage(PAGE_ID_BOXREWORD, new()
    {
        ["overlap"] = true, ["title"] = title, ["boxId"] = boxId, ["rewardId"] = rewardId,
        ["activityId"] = activityId, ["days"] = day,
    });
}
