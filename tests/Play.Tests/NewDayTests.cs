using System.Collections;
using System.Reflection;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Five in the morning comes while somebody plays.</summary>
public sealed class NewDayTests() : Playing(level: 40, DateTime.Today.AddDays(2).AddHours(4.25) - DateTime.Now)
{
    [Fact]
    public void WhoeverPlaysOnKnowsTheSameAsWhoeverComesAnew()
    {
        BeginAs("Marlo");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityCoin/GrpFunction/ButtonGo"), Hand.Tap("NewDunResUIPage/ImgFrame/GrpLeft/List/Item6"));
        Play(Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnSweep"), Hand.Tap("SweepRewardsSPage/ImgFrame/BtnOK"), Until(() => { UIManager.Instance.CloseAllOpenedPages(); return !UIManager.Instance.ExistPage; }));
        var before = Known();
        PassTime(TimeSpan.FromHours(1));
        Play(Hand.See("MainCityUIScreen/Dock"), Pause());
        var after = Known();
        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"), Pause());
        var anew = Known();
        Assert.Empty(Failures);
        Assert.Fail(string.Join('\n', anew.Where(fact => after.GetValueOrDefault(fact.Key) != fact.Value).Select(fact => $"{fact.Key}: {before.GetValueOrDefault(fact.Key)} > {after.GetValueOrDefault(fact.Key)}, but {fact.Value}")));
    }

    static IEnumerator Pause() { yield return Wait.Seconds(20); }

    /// <summary>All dots, and whatever the subjects of the game say of today.</summary>
    static Dictionary<string, string> Known()
    {
        Dictionary<string, string> known = [];
        foreach (var field in typeof(ERedPointIDs).GetFields().Where(field => field.IsLiteral)) known[field.Name] = $"{RedPointMgr.Lit((int)field.GetRawConstantValue()!)}";
        var subjects = typeof(LocalPlayerInfoData).GetProperties().Where(part => part.GetIndexParameters().Length == 0 && part.PropertyType is { IsClass: true, Namespace: "Velmora.Game" });
        foreach (var part in subjects.Prepend(null))
        {
            var subject = part is null ? Player : part.GetValue(Player);
            foreach (var value in subject?.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance) ?? [])
                if (value.GetIndexParameters().Length == 0 && (value.PropertyType.IsPrimitive || value.PropertyType.IsEnum))
                    try { known[$"{part?.Name}.{value.Name}"] = $"{value.GetValue(subject)}"; }
                    catch (TargetInvocationException) { }
        }
        return known;
    }
}
