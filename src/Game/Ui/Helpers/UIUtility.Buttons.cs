using System.Numerics;

namespace Velmora.Game;

// None of these listeners has the guard and the sound that those of a page have.
partial class UIUtility
{
    public static void AddButtonListener(LuaTable self, Button? btn, Action<LuaTable> callback)
    {
        if (btn.IsAlive()) btn.Clicked.Set(() => callback(self));
    }
    public static void AddToggleListener(LuaTable self, Toggle? tog, Action<LuaTable, bool> callback)
    {
        if (tog.IsAlive()) tog.Changed.Set(on => callback(self, on));
    }
    /// <summary>Tells the listeners of a toggle without changing it.</summary>
    public static void ToggleEventInvoke(Toggle? tog, bool vp) => tog?.Changed.Raise(vp);

    public static void AddScrollRectValueChangeEvent(ScrollArea? scroll, Action<LuaTable, Vector2> func, LuaTable table) =>
        scroll?.Changed.Add(place => func(table, place));
    public static void SetLoopScrollRectValueChangeEvent(CellList? scroll, Action<LuaTable, Vector2> func, LuaTable table) =>
        scroll?.Changed.Set(place => func(table, place));

    public static void RemoveButtonAllListsners(Button? btn) { if (btn is null) Log.ow("Button is null "); else btn.Clicked.Clear(); }

    static Sprite? ButtonFace(bool enabled) => Sprites.Find(enabled ? "btn_normal" : "btn_grey");
    public static Sprite? DefaultButtonDisableImage => ButtonFace(false);
    public static Sprite? DefaultButtonEnableImage => ButtonFace(true);

    static Picture? Face(Button? button) => button.IfAlive()?.Node.Below<Picture>().FirstOrDefault();
    static void SetFace(Picture? face, Sprite? sprite) { if (face is not null && sprite is not null) face.Sprite = sprite; }

    public static void SetNoTransition(Button? btn) { if (btn is not null) btn.Quiet = true; }
    public static void GreyButton(Button? btn) => SetFace(Face(btn), DefaultButtonDisableImage);
    public static void RestoreButton(Button? btn) => SetFace(Face(btn), DefaultButtonEnableImage);

    public static void DisableButton(Button? btn, bool changeImage = false, Sprite? sprite = null, Picture? img = null) =>
        Switch(btn, false, changeImage, sprite, img);
    public static void EnableButton(Button? btn, bool changeImage = false, Sprite? sprite = null, Picture? img = null) =>
        Switch(btn, true, changeImage, sprite, img);

    // One that is in the wanted state already keeps its sprite too.
    static bool Switch(Button? button, bool on, bool change, Sprite? sprite, Picture? face)
    {
        if (!button.IsAlive() || button.Interactable == on) return false;
        button.Interactable = on;
        if (change) SetFace(face ?? Face(button), sprite ?? ButtonFace(on));
        return true;
    }

    public static void DisableButtonWithDisableColor(Button? btn, bool changeImage, Sprite? sprite, Colour color)
    {
        if (Switch(btn, false, changeImage, sprite, null)) btn?.Node.Get<Picture>()?.Disabled = color;
    }

    public static void SetButtonColor(Node? go, bool isEnable) => SetFace(go.IfAlive()?.Get<Picture>(), ButtonFace(isEnable));
    public static void SetButtonColorAndEnable(Node? go, bool isEnable)
    {
        SetButtonColor(go, isEnable);
        SetGameObjectButtonStatus(go, isEnable);
    }
    public static void SetGameObjectButtonStatus(Node? go, bool isEnable)
    {
        if (go.IfAlive()?.Get<Button>() is { } button) button.Enabled = isEnable;
    }
}
