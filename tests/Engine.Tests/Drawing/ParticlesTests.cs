using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class ParticlesTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();
    void Run(double seconds) { for (var i = 0; i < Math.Round(seconds * 30); i++) world.Step(1 / 30d); }

    [Fact]
    public void AnEffectIsWrittenLikeAPageAndPlaysWheneverItIsSwitchedOn()
    {
        var (template, problems) = PageReader.Read("EFX_Hit.xml", """
            <page>
              <box name="sparks"><Particles stamp="spark" burst="12" duration="0.1" life="0.3 0.5" speed="1 3" spread="180" size="0.1 0.2" colour="#ffd24a" glow="0.6"/></box>
              <box name="ring"><Particles stamp="ring" rate="10" loops="true" life="0.4" timing="real"/></box>
            </page>
            """);
        Assert.Empty(problems);
        var effect = template.Copy();
        var (sparks, ring) = (effect.Find<Particles>("sparks")!, effect.Find<Particles>("ring")!);
        Run(0.2);
        Assert.True(sparks.IsPlaying && sparks.Bounds.Size.Length() > 0.1f);
        Run(0.5);
        Assert.True(!sparks.IsPlaying && ring.IsPlaying);

        effect.Active = false; effect.Active = true;
        Assert.True(sparks.IsPlaying);
        sparks.Pause();
        Run(1);
        Assert.True(sparks.IsPlaying && sparks.IsPaused);
        sparks.Play();
        Run(0.1);
        sparks.Advance(0.5f);
        Assert.False(sparks.IsPlaying);

        ring.Stop();
        Run(0.5);
        Assert.False(ring.IsPlaying);
        ring.Play();
        world.Clock.Scale = 0;
        Run(0.2);
        Assert.True(ring.Bounds.Size.Length() > 0, "real time goes on in a pause");
    }
}
