using System.Numerics;

namespace Velmora.Game;

partial class LogicBattleRecorder
{
    public enum RecordType { FighterSpawn, FighterStartFighting, FighterSkill, BattleEnd, FieldActive }

    public readonly record struct RecordParamFighterSpawn(int mFighterIdx, Vector3 mPosition, Vector3 mForward)
    {
        public RecordParamFighterSpawn(JsonValue json) : this(json.Int(0), Vector3FromJson(json[1]), Vector3FromJson(json[2])) { }
        public JsonValue ToJson() => JsonValue.List(mFighterIdx, Vector3ToJson(mPosition), Vector3ToJson(mForward));
    }
    public readonly record struct RecordParamFighterSkill(int mFighterIdx, int mSkillType)
    {
        public RecordParamFighterSkill(JsonValue json) : this(json.Int(0), json.Int(1)) { }
        public JsonValue ToJson() => JsonValue.List(mFighterIdx, mSkillType);
    }
    public readonly record struct RecordParamFieldActive(int mFieldId, Vector3 mPosition, Vector3 mForward, Vector3 mSize)
    {
        public RecordParamFieldActive(JsonValue json) : this(json.Int(0), Vector3FromJson(json[1]), Vector3FromJson(json[2]),
            Vector3FromJson(json[3])) { }
        public JsonValue ToJson() => JsonValue.List(mFieldId, Vector3ToJson(mPosition), Vector3ToJson(mForward), Vector3ToJson(mSize));
    }

    /// <summary>One decision that does not follow from the seed, stamped with the wave, the field's state and its step.</summary>
    public sealed class Record
    {
        public readonly int mBattleIdx, mFieldState, mStateFrame;
        public readonly RecordType mRecordType;
        /// <summary>By type one of the parameter records, a fighter's index, or the lives at the end.</summary>
        public readonly object mParams;

        public Record(LogicBattle battle, RecordType recType, object param)
        {
            var field = battle.CurrentBattleField;
            // A field is recorded as it begins, whatever has passed before.
            var frame = field?.CurrentStateFrame ?? (recType == RecordType.FieldActive ? 0 : battle.FrameCount);
            (mBattleIdx, mFieldState, mStateFrame) = (battle.BattleIdx, (int)(field?.CurrentState ?? 0), frame);
            (mRecordType, mParams) = (recType, param);
        }

        public Record(JsonValue json)
        {
            (mBattleIdx, mFieldState, mStateFrame, mRecordType) = (json.Int(0), json.Int(1), json.Int(2), (RecordType)json.Int(3));
            mParams = mRecordType switch
            {
                RecordType.FighterSpawn => new RecordParamFighterSpawn(json[4]),
                RecordType.FighterStartFighting => json.Int(4),
                RecordType.FighterSkill => new RecordParamFighterSkill(json[4]),
                RecordType.BattleEnd => json[4].Select(life => life.Int()).ToArray(),
                RecordType.FieldActive => new RecordParamFieldActive(json[4]),
                _ => throw new JsonException($"{json[3].Path.TrimStart('.')}: battles have no record of type {(int)mRecordType}"),
            };
            if (mParams is RecordParamFighterSkill { mSkillType: < 0 or >= skillTypes } skill)
                throw new JsonException($"{json[4].Path.TrimStart('.')}: nobody has a skill {skill.mSkillType}");
        }

        public JsonValue ToJson()
        {
            var json = JsonValue.List(mBattleIdx, mFieldState, mStateFrame, (int)mRecordType);
            switch (mParams)
            {
                case RecordParamFighterSpawn spawn: json.Add(spawn.ToJson()); break;
                case int fighter: json.Add(fighter); break;
                case RecordParamFighterSkill skill: json.Add(skill.ToJson()); break;
                case int[] lives: json.Add(JsonValue.ListOf(lives.Select(life => (JsonValue)life))); break;
                case RecordParamFieldActive place: json.Add(place.ToJson()); break;
            }
            return json;
        }
    }

    /// <summary>In whole thousandths, cut towards zero.</summary>
    public static JsonValue Vector3ToJson(Vector3 v, float multiply = 1000) =>
        JsonValue.List((int)(v.X * multiply), (int)(v.Y * multiply), (int)(v.Z * multiply));
    public static Vector3 Vector3FromJson(JsonValue json, float multiply = 0.001f) =>
        new(json.Long(0) * multiply, json.Long(1) * multiply, json.Long(2) * multiply);
    /// <summary>What comes back after being written.</summary>
    public static Vector3 AsRecorded(Vector3 v) => new((int)(v.X * 1000) * 0.001f, (int)(v.Y * 1000) * 0.001f, (int)(v.Z * 1000) * 0.001f);
}
