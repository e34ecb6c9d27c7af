using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Writes to the room which player has each flag, and which team has reached the map's objective. If several clients write at the same
/// time, the server only accepts the first write.
/// </summary>
internal sealed class RoomObjectives(CtfManager manager)
{
    /// <summary>Whether this client decides on behalf of players who have left.</summary>
    public static bool IsMaster => GameNetwork.IsOfflineGame || GameNetwork.IsMaster;

    public static string GetFlagKey(bool isTeamA) => isTeamA ? RoomKeys.FlagA : RoomKeys.FlagB;

    /// <param name="carrierId">Id of the player whose vehicle now carries the flag. 0 if the flag is back in its home position.</param>
    /// <param name="returnerId">Id of the player who returned the flag. 0 if nobody did.</param>
    public void MoveFlag(bool isTeamA, int carrierId, int returnerId)
    {
        Dictionary<string, Value> changes = new() { [GetFlagKey(isTeamA)] = carrierId };
        if (returnerId > 0) changes[VehicleProperties.GetKey(returnerId, RoomKeys.HasReturnedFlagKey)] = 1;
        WriteIfUnchanged(changes, GetFlagKey(isTeamA), RoomKeys.Objective);
    }

    /// <summary>Ends the battle for everyone, because a team has reached the map's objective.</summary>
    /// <param name="delivererId">Id of the player who delivered the enemy flag. 0 if a base was captured.</param>
    public void Win(bool isTeamA, int delivererId)
    {
        var result = (int)(isTeamA ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB);
        Dictionary<string, Value> changes = new() { [RoomKeys.Objective] = result, [RoomKeys.Result] = result };
        if (delivererId > 0) changes[VehicleProperties.GetKey(delivererId, RoomKeys.HasWonByFlagKey)] = 1;
        WriteIfUnchanged(changes, RoomKeys.FlagA, RoomKeys.FlagB, RoomKeys.Result);
    }

    /// <summary>Writes the changes, unless another client has changed the given properties in the meantime.</summary>
    private void WriteIfUnchanged(Dictionary<string, Value> changes, params ReadOnlySpan<string> keys)
    {
        if (GameNetwork.IsOfflineGame)
        {
            manager.ApplyRoomChanges(changes);
            return;
        }
        if (GameNetwork.Client.Room is not { } room) return;
        Dictionary<string, Value> expectedValues = [];
        foreach (var key in keys) expectedValues[key] = room[key];
        GameNetwork.Client.Write(changes, expectedValues);
    }
}
