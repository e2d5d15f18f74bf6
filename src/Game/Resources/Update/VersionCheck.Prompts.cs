using System.Collections;
using System.Runtime.CompilerServices;
using Velmora.Wire;

namespace Velmora.Game;

// The splash stage has no pages yet, so the updater brings two panels and their texts.
partial class VersionCheck
{
    // The splash page has them in the player's language.
    string NET_WARNING_TITLE => Word("更新超時");
    string LABEL_OK => Word("確認");
    string LABEL_RETRY => Word("重試");
    string LABEL_LATE => Word("稍後再來");
    string LABEL_UPDATE => Word("繼續");
    string LABEL_FORCEUPDATE => Word("前往下載");
    string DLG_TITLE_ASSETSUPDATE => Word("資源包更新");
    string DLG_TITLE_FORCEUPDATE => Word("遊戲更新");
    string DLG_CONTENT_FORCEUPDATE => Word("版本有更新，請重新下載最新版本");
    string DLG_CONTENT_ASSETSUPDATE => Word("版本更新資源文件大小為{0},\n您目前並不是處於WIFI狀態，使用行動網路會產生一定數據費用，是否繼續更新？");
    string NET_ERRORMESSAGE => Word("您目前的網路不穩定，請檢查當前網路狀態後再進入遊戲。");
    string DISK_ERRORMESSAGE => Word("更新無法保存，請清理儲存空間後再試。");
    string NET_ERROR_NOT_FOUND => Word("獲取更新信息超時，檢查網路狀態後再試試吧！");
    string NET_ZUVERRORMSG => Word("網路不穩定，請重新連接服務器!");
    string NET_CheckAuth_FAILED => Word("網路不穩定，服務器校驗失敗");
    string NEXT_VERSION => Word("下一版本:{0}");
    string Word(string usual, [CallerMemberName] string name = "") => mPageBody?.Find<Label>("Words/" + name)?.Text ?? usual;

    /// <summary>The root of both panels.</summary>
    public Node? mPageBody { get; set; }
    /// <summary>The picture that covers everything until there is something to tell.</summary>
    public Node? mSplash { get; set; }
    Node? mPromptGo, mProgressGo, mAnimLoading;
    float? okPlace;

    /// <summary>Shows that the service lets us wait. While the player is asked something, nobody waits but for him.</summary>
    public bool EnableAnimLoading { get; set { field = value; mAnimLoading?.Active = value && mPromptGo is not { Active: true }; } }

    /// <summary>Leaves nothing of the page but its picture.</summary>
    internal static void Silence(Node? page)
    {
        foreach (var part in (string[])["ImgBlack", "UpdatePrompt", "UpdateProgress", "AnimeLoading"]) page?.Find(part)?.Active = false;
    }

    void FindPanels()
    {
        Silence(mPageBody);
        (mPromptGo, mProgressGo, mAnimLoading) =
            (mPageBody?.Find("UpdatePrompt"), mPageBody?.Find("UpdateProgress"), mPageBody?.Find("AnimeLoading"));
        mAnimLoading?.Active = EnableAnimLoading;
    }

    /// <summary>Asks or tells the player something. Without a second answer the first button stands in the middle.</summary>
    void Prompt(string title, string text, (string Label, Action Do) ok, (string Label, Action Do)? cancel = null)
    {
        Log.W("{0}: {1}", title, text);
        if (mPromptGo is null) return;
        // Until he has answered, nothing is under way.
        EnableAnimLoading = false;
        mSplash?.Active = false;
        mPageBody!.Active = mPromptGo.Active = true;
        mPromptGo.Find<Label>("LblTitle")?.Text = title;
        mPromptGo.Find<Label>("LblContent")?.Text = text;
        Fill(mPromptGo.Find("BtnOk"), ok);
        Fill(mPromptGo.Find("BtnCancel"), cancel);
        if (mPromptGo.Find("BtnOk") is { } button)
        {
            okPlace ??= button.LocalPosition.X;
            button.LocalPosition = button.LocalPosition with { X = cancel is null ? 0 : okPlace.Value };
        }

        static void Fill(Node? button, (string Label, Action Do)? answer)
        {
            button?.Active = answer is not null;
            if (answer is not var (label, act) || button?.Get<Button>() is not { } control) return;
            button.Find<Label>("Text")?.Text = label;
            control.Interactable = true;
            control.Clicked.Set(() =>
            {
                control.Interactable = false;
                act();
            });
        }
    }

    void HidePrompt() => mPromptGo?.Active = false;

    void OnNetworkError(string text) => Prompt(NET_WARNING_TITLE, text, (LABEL_OK, OnQuitGame));
    void OnRetryNetWork(string text, Func<IEnumerator> again) => Retry(NET_WARNING_TITLE, text, again);
    void Retry(string title, string text, Func<IEnumerator> again) =>
        Prompt(title, text, (LABEL_OK, OnQuitGame), (LABEL_RETRY, () =>
        {
            HidePrompt();
            Run(again());
        }));
    void OnRetryZuvConnect(string text) => Prompt(NET_WARNING_TITLE, text, (LABEL_OK, () =>
    {
        HidePrompt();
        EnableAnimLoading = true;
        Run(ConnectAnew());
    }));
    void OnAssetsUpdate(string text, Action agreed) =>
        Prompt(DLG_TITLE_ASSETSUPDATE, text, (LABEL_UPDATE, agreed), (LABEL_LATE, OnQuitGame));
    void ForceUpdate()
    {
        // A server of friends has no page to download from.
        if (FORCE_DOWNLOAD_URL.Length == 0) Prompt(DLG_TITLE_FORCEUPDATE, DLG_CONTENT_FORCEUPDATE, (LABEL_LATE, OnQuitGame));
        else Prompt(DLG_TITLE_FORCEUPDATE, DLG_CONTENT_FORCEUPDATE, (LABEL_FORCEUPDATE, OnClickForceUpdate), (LABEL_LATE, OnQuitGame));
    }

    void OnClickForceUpdate()
    {
        // The new client brings a server list of its own.
        Disk.Clear(Path.Combine(Platform.PatchPath, Mapping.FileOf(Mapping.Servers)));
        bOpenUrl = true;
        World.Platform.Device.Browse(FORCE_DOWNLOAD_URL);
        OnQuitGame();
    }

    void ShowProgressUI()
    {
        HidePrompt();
        EnableAnimLoading = false;
        if (mProgressGo is null) return;
        mPageBody!.Active = mProgressGo.Active = true;
        mProgressGo.Find<Label>("Lblversion")?.Text = NEXT_VERSION.Fill(mServer.Version);
        OnProgress();
    }

    void OnProgress()
    {
        mProgressGo?.Find<Label>("UpdateUIPage/GrpProgress/Progress")?.Text =
            $"({ConvertSize(mDownloadedFileSize)}/{ConvertSize(downloadSize)})";
        mProgressGo?.Find<Label>("UpdateUIPage/GrpProgress/Percent")?.Text =
            $"{(downloadSize > 0 ? mDownloadedFileSize * 100 / downloadSize : 100):F2}%";
    }

    internal static string ConvertSize(long size) =>
        size < 1 << 10 ? $"{size}Byte" : size < 1 << 20 ? $"{size >> 10}KB" : $"{size >> 20}M";
}
