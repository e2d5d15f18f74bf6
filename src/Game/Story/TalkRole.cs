namespace Velmora.Game;

/// <summary>Somebody who talks: his faces and his mouth.</summary>
[Scripted]
public sealed class TalkRole : Component
{
    /// <summary>0 is the face of the picture itself, with a mouth that moves.</summary>
    public int Expression
    {
        get;
        set
        {
            field = value;
            ApplyCurrentExpression();
        }
    }

    public void ApplyCurrentExpression()
    {
        if (Node.Find("imgHalfBody/expressions") is not { } faces) return;
        faces.Active = Expression > 0;
        foreach (var face in faces.Children) face.Active = face.Name == $"{Expression}";
    }

    public void DoTalk() => Mouth(Expression == 0);
    public void StopTalk() => Mouth(false);
    void Mouth(bool on) => Node.Find("imgHalfBody/talk")?.Active = on;
}
