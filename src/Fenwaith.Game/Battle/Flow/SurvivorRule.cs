namespace Fenwaith.Game;

/// <summary>Ends a battle when a team has no vehicles left, not even ones that have yet to arrive on this client.</summary>
internal sealed class SurvivorRule(
    BattlePhase phase, BattleVehicles vehicles, GameScore score, FightingVehicles fightingVehicles, RoomResult result)
{
    /// <summary>Whether the vehicles have to be counted, because one may have joined, left or been destroyed.</summary>
    private bool _isCountDue;

    /// <summary>Whether to check the room's result, because the battle may have been decided while this client was away.</summary>
    private bool _isRoomResultDue;

    /// <summary>Whether a team without vehicles loses the battle. Otherwise, only the score is updated.</summary>
    public bool MayEndBattle { get; private set; }

    /// <summary>Applies the rule, except in training. A single participant can look around, unless it's a clan war.</summary>
    public void SetUp(NetworkSession network, BattleParty party)
    {
        if (network.IsOffline) return;
        // Those who have left count as defeated.
        var participantCount = network.Roster.StartingList?.Count ?? network.ParticipantCount;
        MayEndBattle = participantCount != 1 || party == BattleParty.ClanTeam;
    }

    public void RequestVehicleCount() => _isCountDue = true;

    /// <summary>Called at the start of the battle and after rejoining the room, when vehicles may still arrive one by one.</summary>
    public void OnVehiclesMayArrive(bool mayBattleBeOver)
    {
        _isRoomResultDue |= mayBattleBeOver;
        fightingVehicles.AwaitArrivals();
        RequestVehicleCount();
    }

    /// <summary>Updates the score if a count was requested, and ends the battle if a team has lost all its vehicles.</summary>
    public void Update()
    {
        if (!_isCountDue) return;
        _isCountDue = false;
        var hasScoreChanged = score.Update(vehicles.All);
        if (hasScoreChanged && score.NeedsEncouragement) BattleAnnouncer.Announce(Announcement.VehicleScoreIs70Loaded);
        if (phase.IsFighting && MayEndBattle) EndBattleIfDecided(score.Result);
    }

    private void EndBattleIfDecided(GameResultEnum? outcome)
    {
        if (outcome == null && !_isRoomResultDue) return;
        if (!fightingVehicles.HaveAllArrived)
        {
            RequestVehicleCount(); // check again in each frame, until they have arrived or are no longer expected
            return;
        }
        if (_isRoomResultDue)
        {
            result.AcceptAfterReconnect();
            _isRoomResultDue = result.IsRejectedHere;
        }
        if (phase.IsOver || outcome == null) return;
        result.Report(outcome.Value);
        RequestVehicleCount(); // report again in each frame, until the room confirms the result
    }
}
