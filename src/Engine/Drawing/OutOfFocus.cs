namespace Velmora.Engine;

/// <summary>
/// While it is switched on, whatever is drawn before the canvas around it lies out of focus: scenes and pages. On the lowest graphic
/// level all stays sharp, and the shade on the same node is deeper instead.
/// </summary>
public sealed class OutOfFocus : Component
{
    internal const int Lowest = 2;
    Node? again;

    protected override void OnEnabled()
    {
        World.Drawing.OutOfFocus.Add(this);
        var sharp = World.Platform.Device.Quality <= Lowest;
        if (sharp && again is null && Node.Get<Picture>() is { } shade)
        {
            again = new Node("Again", Node).Add(new Picture { Sprite = shade.Sprite, Colour = Colour.White.Fade(0.6f) }).Node;
            again.NeedBox().Fill();
            again.MoveToFirst();
        }
        again?.Active = sharp;
    }
    protected override void OnDisabled() => World.Drawing.OutOfFocus.Remove(this);
}
