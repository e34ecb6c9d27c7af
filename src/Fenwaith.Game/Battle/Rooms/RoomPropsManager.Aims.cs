using Fenwaith.Net;

namespace Fenwaith.Game;

// Who has each flag, and which side has reached the aim of the map.
// Of several who act at the same moment the room lets the first one through.
public sealed partial class RoomPropsManager
{
    internal static string FlagKey(bool isTeamA) => isTeamA ? RoomKeys.FlagA : RoomKeys.FlagB;

    /// <param name="holder">The player on whose vehicle it is from now on; 0 for its place.</param>
    /// <param name="returner">Who has brought it back; 0 for nobody.</param>
    internal static void MoveFlag(bool isTeamA, int holder, int returner)
    {
        Dictionary<string, Value> changes = new() { [FlagKey(isTeamA)] = holder };
        if (returner > 0) changes[Key(returner, RoomKeys.HasSavedFlag)] = 1;
        WriteAsSeen(changes, FlagKey(isTeamA), RoomKeys.Aim);
    }

    /// <summary>Ends the battle for everybody.</summary>
    /// <param name="deliverer">Who has brought the enemies' flag; 0 when a base has fallen.</param>
    internal static void ReachAim(bool isTeamA, int deliverer)
    {
        var result = (int)(isTeamA ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB);
        Dictionary<string, Value> changes = new() { [RoomKeys.Aim] = result, [RoomKeys.Result] = result };
        if (deliverer > 0) changes[Key(deliverer, RoomKeys.HasWonByFlag)] = 1;
        WriteAsSeen(changes, FlagKey(isTeamA: true), FlagKey(isTeamA: false), RoomKeys.Result);
    }

    /// <summary>Only when the room still holds what this machine has decided by.</summary>
    private static void WriteAsSeen(Dictionary<string, Value> changes, params ReadOnlySpan<string> keys)
    {
        if (GameNetwork.IsOfflineGame)
        {
            CtfManager.Instance?.Follow(changes);
            return;
        }
        if (GameNetwork.Client.Room is not { } room) return;
        Dictionary<string, Value> seen = [];
        foreach (var key in keys) seen[key] = room[key];
        Write(changes, seen);
    }
}
