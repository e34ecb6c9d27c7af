namespace Fenwaith.Game;

// After a battle the two wait for each other.
public static partial class PlatoonController
{
    /// <summary>Both are on their way back; nobody is ready for the next one.</summary>
    internal static void ComeBack()
    {
        if (!IsInPlatoon || !IsSynchro) return;
        IsReady = false;
        IsFriendReady = false;
        IsSynchro = false;
        RequestController.PasteSystemMessage(Words.WaitsForMate, Tab);
    }

    /// <summary>The player fights without his mate. One who is not back yet is still waited for.</summary>
    internal static void GoAlone()
    {
        if (IsSynchro) ResetPlatoonInfo(tellsMate: true);
    }

    internal static void AnswerCheck(string from) =>
        ChatManager.CallSigned(LobbyCalls.MyCheckPlatoon, from, IsInPlatoon ? PlatoonFriendName : "");

    /// <param name="theirMate">Whom he calls his mate.</param>
    internal static void TakeCheck(string from, string theirMate)
    {
        if (from != PlatoonFriendName || IsSynchro) return;
        if (Nicks.Now(theirMate) != ChatManager.OwnName)
        {
            MateLeft(from, Words.PlatoonLeft);
            return;
        }
        IsSynchro = true;
        if (IsReady) Tell(LobbyCalls.SendReadyInfo, StaticIdentifiers.I_AM_READY); // he was not there to hear it
        BackEndManager.Instance?.GetPlatoonChatMessage(from); // nor what was written meanwhile
    }
}
