namespace Fenwaith.Net;

/// <summary>The words with which requests and replies identify the states and results of a clan war.</summary>
public static class WarStates
{
    public const string NotStarted = "NotStarted", Processing = "ProcessingResults", Draw = "Draw";
    public const string VictoryChallenger = "VictoryChallenger", VictoryInvited = "VictoryInvited";
    public const string ForfeitChallenger = "ForfeitChallenger", ForfeitInvited = "ForfeitInvited", ForfeitBoth = "ForfeitBoth";

    /// <summary>
    /// Whether a war isn't over. It counts as not started until a clan has reported its result, and as processing until the other clan has
    /// done so too.
    /// </summary>
    public static bool IsOpen(string state) => state is NotStarted or Processing;

    /// <summary>
    /// Whether a clan may report this result after a battle. Nobody reports that both clans forfeited: the server works that out itself.
    /// </summary>
    public static bool IsResult(string state) =>
        state is VictoryChallenger or VictoryInvited or ForfeitChallenger or ForfeitInvited or Draw;
}
