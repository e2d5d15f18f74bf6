namespace Velmora.Game;

/// <summary>The very first scene: gives the publisher's software a moment before anything is shown.</summary>
public sealed class RegisterSDK : Component
{
    const float pause = 0.1f;
    float fBeginTime;
    bool left;

    protected override void OnStart() => fBeginTime = 0;

    protected override void OnFrame()
    {
        if (left || Clock.Now <= fBeginTime + pause) return;
        left = true;
        World.Scenes.Load("Splash");
    }
}
