using System.Collections;

namespace Velmora.Game;

/// <summary>Shows the logos until everything is there that the search for updates needs.</summary>
public sealed partial class SplashScreen : Component
{
    /// <summary>Seconds that the account SDK gets.</summary>
    const float patience = 1.5f;

    /// <summary>Goes as soon as the waiting begins.</summary>
    public Graphic? FirstLogo { get; set; }
    public Graphic? SecondLogo { get; set; }

    double fBeginTime;
    bool sdkOk, mIsShowingFadinFadout;

    protected override void OnStart()
    {
        SarvelSDKEventHandle.Instance.Register();
        UpdateSdk.QueryUpdate();
        fBeginTime = Clock.Now;
        Run(ShowSplashScreen());
    }

    protected override void OnFrame() => sdkOk |= Clock.Now - fBeginTime > patience || VantraSDKEventHandle.Instance.Inited;

    public IEnumerator ShowSplashScreen()
    {
        FirstLogo?.Node.Active = false;
        World.Scenes.FindActive("VersionCheck")?.Find("UICamera")?.Active = true;
        while (!FetchZUVConfig.Downloaded) yield return null;
        while (!sdkOk) yield return null;
        while (!UpdateSdk.Answered) yield return null;
        while (VersionCheck.Instance is not { Ready: true }) yield return null;
        while (mIsShowingFadinFadout) yield return null;
        var check = VersionCheck.Instance;
        // This routine ends with the picture, so the update comes first.
        check.StartUpdate();
        (Node.Parent ?? Node).Active = false;
    }

    IEnumerator Fade(Graphic image, float duration, float from, float to)
    {
        image.Colour = image.Colour with { A = from };
        for (var time = 0f; time < duration;)
        {
            yield return null;
            time += Clock.Delta;
            image.Colour = image.Colour with { A = from + (to - from) * time / duration };
        }
    }
}
