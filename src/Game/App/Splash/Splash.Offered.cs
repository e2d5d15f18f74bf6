using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class SplashScreen
{
    /// <summary>A scene that wants its second logo to fade starts this; the splash then waits for its end.</summary>
    public IEnumerator DoShowFadinFadout()
    {
        mIsShowingFadinFadout = true;
        try
        {
            if (SecondLogo is not { } logo) yield break;
            logo.Enabled = true;
            yield return FadeIn(logo, 2.5f);
            yield return FadeOut(logo, 1);
        }
        finally { mIsShowingFadinFadout = false; }
    }

    public IEnumerator FadeIn(Graphic image, float duration) => Fade(image, duration, 0, 1);
    public IEnumerator FadeOut(Graphic image, float duration) => Fade(image, duration, 1, 0);
}
