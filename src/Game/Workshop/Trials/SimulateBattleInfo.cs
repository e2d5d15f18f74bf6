/*
 * Keeps the course of one fight and writes it as JSON, together with both line-ups, the captains'
 * places and the random seed. Record turns a fighter into one number that counts through the left
 * line-up and on into the right. Both line-ups must therefore be set before the first Record and
 * keep their order afterwards, or the numbers point at others.
 */
using System.Numerics;

namespace Velmora.Game;

public enum SimulateRecordType { Spawn, Run, Jump, Attack, Behit, LifeChange, ManaChange, RageChange }

/// <summary>What has happened to whom in a fight, with everybody who was in it.</summary>
public sealed class SimulateBattleInfo
{
    /// <summary>
    /// Components are stored as whole ten-thousandths: 1.5 is written as 15000.
    /// </summary>
    const float precision = 10000;

    public PlayerActor[] mLeftActors = [], mRightActors = [];
    /// <summary>Places in the line-ups; -1 for nobody.</summary>
    public int mLeftCaptainIdx = -1, mRightCaptainIdx = -1;
    public int mRandomSeed;
    public List<SimulateRecord>? mRecords;

    /// <param name="mParam">For whoever comes, where he stands and where he looks.</param>
    public sealed record SimulateRecord(int mFighterIdx, int mFrame, SimulateRecordType mType, object? mParam)
    {
        public JsonValue ToJson()
        {
            var json = JsonValue.List(mFighterIdx, mFrame, (int)mType);
            // Only Spawn gains a fourth entry, [position, forward]; for other types mParam is left
            // out of the JSON.
            if (mType == SimulateRecordType.Spawn && mParam is Vector3[] and [var position, var forward, ..])
                json.Add(JsonValue.List(Vector3ToJson(position, precision), Vector3ToJson(forward, precision)));
            return json;
        }
    }

    public void Record(Fighter fighter, int frame, SimulateRecordType type, object? param)
    {
        mRecords ??= [];
        if (GetFighterIdx(fighter) is >= 0 and var idx) mRecords.Add(new(idx, frame, type, param));
    }

    /// <summary>The left side comes first; -1 for a stranger.</summary>
    public int GetFighterIdx(Fighter fighter)
    {
        // With five on the left, the right side's place 2 becomes 7; a miss must stay -1, since
        // adding the length would make it 4, a left hero.
        var place = Array.IndexOf(fighter.TeamSide == 0 ? mLeftActors : mRightActors, fighter.Actor);
        return place < 0 || fighter.TeamSide == 0 ? place : mLeftActors.Length + place;
    }

    public JsonValue ToJson() =>
        JsonValue.List(Heroes(mLeftActors), Heroes(mRightActors), mLeftCaptainIdx, mRightCaptainIdx, mRandomSeed, RecordsToJson());
    static JsonValue Heroes(PlayerActor[] team) => JsonValue.ListOf(team.Select(hero => hero.ToJson()));
    public JsonValue RecordsToJson() =>
        mRecords is not { Count: > 0 } ? JsonValue.Null : JsonValue.ListOf(mRecords.Select(record => record.ToJson()));

    public static JsonValue Vector3ToJson(Vector3 v, float intPrecise)
    {
        return JsonValue.List(Whole(v.X), Whole(v.Y), Whole(v.Z));

        int Whole(float value) => (int)MathF.Round(value * intPrecise, MidpointRounding.ToEven);
    }
    /// <summary>
    /// Undoes Vector3ToJson only with the same intPrecise.
    /// </summary>
    public static Vector3 Vector3FromJson(JsonValue json, float intPrecise) =>
        new Vector3(json.Long(0), json.Long(1), json.Long(2)) * (1 / intPrecise);
}
