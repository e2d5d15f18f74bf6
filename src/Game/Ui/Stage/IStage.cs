namespace Velmora.Game;

/// <summary>Shows a scene of its own behind the page that it belongs to.</summary>
interface IStage
{
    /// <summary>What it shows stands before the page instead.</summary>
    bool IsInFront => false;
}
