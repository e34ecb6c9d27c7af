namespace Fenwaith.Game;

/// <summary>Writes to the room who has each flag, and which team has won. The server only accepts the first of several writes.</summary>
/// <param name="applyChanges">Applies changes in training, which has no room. Otherwise, they come back from the server.</param>
internal sealed class RoomObjectives(NetworkSession network, Action<IReadOnlyDictionary<string, Value>> applyChanges)
{
    /// <summary>Whether this client decides on behalf of players who have left.</summary>
    public bool IsMaster => network.IsOffline || network.IsMaster;

    public static string GetFlagKey(bool isTeamA) => isTeamA ? RoomKeys.FlagA : RoomKeys.FlagB;
    public void GiveFlag(bool isTeamA, int carrierId) => MoveFlag(new() { [GetFlagKey(isTeamA)] = carrierId }, isTeamA);

    /// <param name="returnerId">Id of the player who has returned the flag. Null if its carrier was disconnected.</param>
    public void ReturnFlag(bool isTeamA, int? returnerId)
    {
        Dictionary<string, Value> changes = new() { [GetFlagKey(isTeamA)] = 0 };
        if (returnerId is { } playerId) changes[VehicleProperties.GetKey(playerId, RoomKeys.HasReturnedFlagKey)] = 1;
        MoveFlag(changes, isTeamA);
    }

    private void MoveFlag(Dictionary<string, Value> changes, bool isTeamA) =>
        WriteIfUnchanged(changes, GetFlagKey(isTeamA), RoomKeys.Objective);

    /// <summary>Ends the battle for everyone, because a team has reached the map's objective.</summary>
    /// <param name="delivererId">Id of the player who has delivered the enemy flag. Null if a base was captured.</param>
    public void Win(bool isTeamA, int? delivererId = null)
    {
        var result = (int)(isTeamA ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB);
        Dictionary<string, Value> changes = new() { [RoomKeys.Objective] = result, [RoomKeys.Result] = result };
        if (delivererId is { } playerId) changes[VehicleProperties.GetKey(playerId, RoomKeys.HasWonByFlagKey)] = 1;
        WriteIfUnchanged(changes, RoomKeys.FlagA, RoomKeys.FlagB, RoomKeys.Result);
    }

    /// <summary>Writes the changes, unless another client has changed the given properties in the meantime.</summary>
    private void WriteIfUnchanged(Dictionary<string, Value> changes, params ReadOnlySpan<string> keys)
    {
        if (network.IsOffline)
        {
            applyChanges(changes);
            return;
        }
        if (network.Room is not { } room) return;
        Dictionary<string, Value> expectedValues = [];
        foreach (var key in keys) expectedValues[key] = room[key];
        network.Client.Write(changes, expectedValues);
    }
}
