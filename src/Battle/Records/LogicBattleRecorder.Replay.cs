namespace Velmora.Game;

// Replaying. Records are applied strictly in their order; one that isn't due holds back all after it.
partial class LogicBattleRecorder
{
    internal void ResetToPlayRecord(LogicBattle battle) => (this.battle, next, complained) = (battle, 0, false);
    public Record? GetNextRecord() => next < records.Count ? records[next] : null;
    public void PopRecord() => next++;

    bool IsDue(Record record)
    {
        var field = battle!.CurrentBattleField;
        int state = (int)(field?.CurrentState ?? 0), frame = field?.CurrentStateFrame ?? battle.FrameCount;
        return record.mBattleIdx == battle.BattleIdx
            && (record.mFieldState < state || record.mFieldState == state && record.mStateFrame <= frame);
    }

    /// <returns>How many records were applied.</returns>
    internal int ProcessFrameRecord(RecordType expectedRecType, Fighter? expectFighter)
    {
        var applied = 0;
        for (; GetNextRecord() is { } record && record.mRecordType == expectedRecType && IsDue(record)
            && ProcessRecord(record, expectFighter); applied++) PopRecord();
        return applied;
    }

    internal bool ProcessRecord(Record rec, Fighter? expectFighter)
    {
        var idx = rec.mParams switch
        {
            RecordParamFighterSpawn spawn => spawn.mFighterIdx,
            int start => start,
            RecordParamFighterSkill skill => skill.mFighterIdx,
            _ => -1,
        };
        if (rec.mRecordType is RecordType.BattleEnd or RecordType.FieldActive) return true;
        if (GetFighterByIdx(idx) is not { } fighter)
        {
            if (idx < 0 || idx >= left.Count + right.Count) Complain($"a record names fighter {idx} of {left.Count + right.Count}");
            return true;
        }
        if (expectFighter is not null && expectFighter != fighter) return false;
        switch (rec.mParams)
        {
            case RecordParamFighterSpawn spawn:
                if (fighter.IsSpawned || fighter.IsDisposed) return false;
                fighter.Spawn(spawn.mPosition, spawn.mForward);
                return true;
            case RecordParamFighterSkill skill when fighter.CanDoSkill(skill.mSkillType):
                fighter.DoSkill(skill.mSkillType);
                return true;
            case int when fighter is { IsAlive: true, IsReadyToFight: true, IsFighting: false }:
                fighter.OnFightingStart();
                return true;
        }
        Complain($"invalid fighter state! random value {Seed}");
        return false;
    }

    /// <summary>A replay that has left its course would say the same at every step.</summary>
    void Complain(string message)
    {
        if (!complained) Journal.Error(message);
        complained = true;
    }

    internal LogicBattleField CreateNextField(BattleInfo bi)
    {
        if (GetNextRecord() is { mParams: RecordParamFieldActive place })
        {
            PopRecord();
            return FieldOf(bi, place);
        }
        Journal.Error("unexpect record type!");
        return new(battle!, bi);
    }

    /// <summary>Tells of a decision that was due in the fight that ends now, and was not taken.</summary>
    public void CheckStateRecords()
    {
        if (GetNextRecord() is not { mRecordType: not RecordType.BattleEnd } record || !IsDue(record)) return;
        Complain($"battle idx {battle!.BattleIdx}, state: {(int)(battle.CurrentBattleField?.CurrentState ?? 0)}, "
            + $"frame {battle.CurrentBattleField?.CurrentStateFrame}, "
            + $"has unprocessed record {JsonText.Write(record.ToJson())}");
    }

    internal void CalculateReplayResult() => ReplayResultCode = Result().Code;

    /// <summary>Goes to the recorded end: everybody gets the life that he had then.</summary>
    public void Skip()
    {
        if (next >= records.Count || records is not [.., { mParams: int[] lives }]) return;
        // Whoever hasn't come yet would be waited for.
        for (; GetNextRecord() is { mRecordType: not RecordType.BattleEnd } coming && coming.mBattleIdx == battle!.BattleIdx; PopRecord())
            if (coming.mRecordType == RecordType.FighterSpawn) ProcessRecord(coming, null);
        // They would land after the recorded end.
        foreach (var fighter in battle!.FighterMgr.AllFighters) fighter.DropBlows();
        int standLeft = 0, standRight = 0;
        for (var i = 0; i < left.Count + right.Count; i++)
        {
            if (GetFighterByIdx(i) is not { IsSpawned: true, IsDisposed: false, IsRealAlive: true } fighter) continue;
            fighter.ForceIdle();
            fighter.ClearBuffs();
            fighter.Life = lives.ElementAtOrDefault(i);
            if (!fighter.IsAlive) continue;
            if (i < left.Count) standLeft++; else standRight++;
        }
        // Both sides standing at the end means that the time was over.
        if (standLeft > 0 && standRight > 0 && battle!.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting,
            Result: LogicBattleField.FightingResult.None } field) field.OnTimeout();
    }

    public bool CompareBattleEndData() => GetNextRecord() is { mParams: int[] lives } && lives.Length == left.Count + right.Count
        && !lives.Index().Any(entry => GetFighterByIdx(entry.Index)?.Life != entry.Item);
}
