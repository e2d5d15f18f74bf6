namespace Velmora.Engine;

// A page that has just come is drawn over the last picture. Whatever lies below it moves on, or goes, with the next one,
// and figures of its own join it then.
partial class Painter
{
    int? awaited;
    Camera[] eyes = [];

    /// <summary>The order of what has come on top of all others meanwhile; null when more than that has changed.</summary>
    int? Awaited(Drawing drawing, (ICanvas Canvas, int Order)[] now)
    {
        var (waiting, former) = (drawing.IsAwaited, eyes);
        (drawing.IsAwaited, eyes) = (false, [.. drawing.Cameras.Where(camera => camera.Target is null)]);
        if (!waiting || before.Length == 0 || drawnIn != Picture || former.Except(eyes).Any()
            || Array.Exists(eyes, camera => camera.DrawsInterface)) return null;
        var order = now.Except(before).Select(entry => entry.Order).DefaultIfEmpty(int.MaxValue).Min();
        var stay = before.Intersect(now);
        // The last picture still shows what has gone.
        if (before.Except(now).Any(gone => gone.Order > order)) return null;
        return order < int.MaxValue && !stay.Any(entry => entry.Order >= order && entry.Canvas.Covered.Count > 0) ? order : null;
    }

    void DrawAwaited(Drawing drawing, Camera[] cameras, int order, in Region screen)
    {
        var aside = Array.FindAll(cameras, camera => camera.Target is not null);
        Judge(drawing, aside);
        solids.Pose(figures);
        foreach (var camera in aside) Draw(drawing, camera, screen);
        DrawInterface(drawing, new Eye(), screen, order);
        Show();
        // The others have not been drawn, and the next picture needs them all.
        drawing.Miss();
        before = [];
    }
}
