namespace Velmora.Game;

/// <summary>What the player sees of the connection.</summary>
public interface INetworkView
{
    /// <summary>The sign that a connection is being made.</summary>
    bool NetConnectAnim { set; }
    /// <summary>A dialog about a lost connection is open.</summary>
    bool IsNetworkWarningPopup { get; set; }
    /// <summary>Starts a waiting spinner and gives the number by which it ends.</summary>
    int PopupAnimLoading();
    void CleanAnimLoading(int id);
    void CleanAllAnimLoading();
    /// <summary>
    /// A dialog above everything, with one button or two, all given as text keys. It answers 1 for the first button and 0 for the second.
    /// </summary>
    void Warn(string message, string button, string? other, Action<int> pressed);
    /// <summary>Closes that dialog: nobody need answer it any more.</summary>
    void Unwarn();
}

partial class UIManager : INetworkView
{
    void INetworkView.Warn(string message, string button, string? other, Action<int> pressed)
    {
        CloseOpenPage(other is null ? 1 : 2);
        if (other is null) MessageMostTopDialog(KeywordsMgr.T(message), KeywordsMgr.T(button), pressed, false);
        else MessageMostTopDialog(KeywordsMgr.T(message), KeywordsMgr.T(button), KeywordsMgr.T(other), pressed, false);
    }

    void INetworkView.Unwarn()
    {
        GetMostTopDlg()?.Close();
        IsNetworkWarningPopup = false;
    }
}
