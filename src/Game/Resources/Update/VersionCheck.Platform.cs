namespace Velmora.Game;

partial class VersionCheck
{
    [Awaits("the platform service")] void NewCheckingVersion() => DoCheckingEnding();
    [Awaits("the platform service")] void UpdatePlatform() { }
    [Awaits("the platform service")] void EndPlatform() { }
    [Awaits("the platform service")] void RequestPackageList() { }
    [Awaits("the platform service")] void OnCheckAuth(CoreEvent e) { }
}
