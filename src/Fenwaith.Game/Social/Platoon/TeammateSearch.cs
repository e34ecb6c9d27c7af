using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>What to do next about a teammate who is away.</summary>
internal enum SearchStep
{
    Wait,

    /// <summary>The teammate is in the menu again: ask them whether they are still in the platoon.</summary>
    AskTeammate,

    /// <summary>
    /// Look for a goodbye message in the chat. The teammate leaves one if they leave the platoon while this player is away.
    /// </summary>
    LookForGoodbye,
    GiveUp,
}

/// <summary>Decides how long the player waits for a teammate after a battle or a lost connection, and when to check for them.</summary>
internal sealed class TeammateSearch
{
    private const double CheckIntervalSeconds = 2, GoodbyeCheckIntervalSeconds = 10, ReturnTimeoutSeconds = 15;

    /// <summary>
    /// How long to wait for a teammate who is in a battle. They may finish the battle of the platoon, and then fight another one alone.
    /// </summary>
    private const double BattleWaitSeconds = 2 * RoomKeys.BattleSeconds;

    private double _nextCheckTime, _nextGoodbyeCheckTime, _endTime;

    /// <summary>Sets the time limit for a teammate who may be in a battle.</summary>
    public void AllowTimeForBattle() => _endTime = Clock.Now + BattleWaitSeconds;

    /// <summary>Sets the time limit for a teammate who should be in the menu.</summary>
    public void AllowTimeForReturn() => _endTime = Clock.Now + ReturnTimeoutSeconds;

    /// <summary>Lets the next search begin with a check, however recent the last one was.</summary>
    public void CheckNow()
    {
        _nextCheckTime = 0;
        _nextGoodbyeCheckTime = 0;
    }

    /// <summary>Called in each frame while the teammate is away.</summary>
    /// <param name="isTeammateOnline">Whether the teammate is in the lobby room.</param>
    /// <param name="isPlayerOnline">Whether this player is. The time limit is extended while they aren't.</param>
    public SearchStep GetNextStep(bool isTeammateOnline, bool isPlayerOnline)
    {
        if (isTeammateOnline) return TryBeginCheck(ref _nextCheckTime, CheckIntervalSeconds) ? SearchStep.AskTeammate : SearchStep.Wait;
        if (!isPlayerOnline)
        {
            _endTime += Clock.Delta;
            return SearchStep.Wait;
        }
        if (Clock.Now >= _endTime) return SearchStep.GiveUp;
        return TryBeginCheck(ref _nextGoodbyeCheckTime, GoodbyeCheckIntervalSeconds) ? SearchStep.LookForGoodbye : SearchStep.Wait;
    }

    private static bool TryBeginCheck(ref double nextTime, double intervalSeconds)
    {
        if (Clock.Now < nextTime) return false;
        nextTime = Clock.Now + intervalSeconds;
        return true;
    }
}
