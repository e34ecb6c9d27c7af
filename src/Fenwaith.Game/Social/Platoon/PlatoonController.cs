namespace Fenwaith.Game;

/// <summary>Short names for the player's platoon. See <see cref="Platoon"/>.</summary>
public static class PlatoonController
{
    private static Platoon Platoon => Social.Instance.Platoon;

    public static string PlatoonFriendName => Platoon.TeammateNick;
    public static bool IsInPlatoon => Platoon.State.IsInPlatoon;
    public static bool IsMaster => Platoon.State.IsLeader;
    public static bool IsReady => Platoon.State.IsReady;
    public static bool IsSynchro => Platoon.State.Stage != PlatoonStage.Separated;

    public static void AddMessage(string nick, string text) => Platoon.Receive(nick, text);
    public static void ResetPlatoonInfo(bool shouldNotifyTeammate)
    {
        if (shouldNotifyTeammate) Platoon.Disband();
        else Platoon.Reset();
    }

    public static void Update() => Social.Instance.UpdatePlatoon();
}
