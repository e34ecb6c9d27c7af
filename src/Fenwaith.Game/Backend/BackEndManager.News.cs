using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Fetches messages from the developers, and sends reports to them.</summary>
public sealed partial class BackEndManager
{
    private bool _hasRequestedMessage;

    public void GetLastVersion()
    {
        if (!Market.Instance.IsSupportedUpdateCheck()) return;
        PostParams form = new()
        {
            { "system", "Android" }, { "netww2", AppConstant.VersionNetWW2 }, { "netmodern", AppConstant.VersionNetModerna },
        };
        StartRequest(Endpoints.GetLastVersion, form, static reply =>
        {
            var fields = new FieldReader(reply);
            var gameVersion = fields.ReadInt();
            UserAccount.Instance.lastVersion = fields.HasFailed ? UserAccount.UnknownVersion : gameVersion;
            UserAccount.Instance.lastNetVersion = fields.ReadInt(); // 0 if the server has only sent the game's version
            if (fields.RemainingFields > 0 && fields.ReadText() is { Length: > 0 } downloadAddress)
                Market.Instance.UpdateAppUrl = downloadAddress;
        });
    }

    /// <summary>Fetches the game's settings from the server.</summary>
    /// <param name="viewBackendMessage">Whether to show a seasonal greeting once the settings have arrived, if there is one.</param>
    internal void GetGameProperties(bool viewBackendMessage = false) =>
        StartRequest(Endpoints.GetGameProperties, new() { { "own", Preferences.GetText(ProfileKeys.AccountName) } }, reply =>
        {
            ChatBanController.ClearServerBan();
            GamePropertiesManager.RestoreFromString(reply);
            var isGamesAccountOffered = Preferences.GetInteger(Endpoints.HasGamesAccount) == 1;
            if (isGamesAccountOffered && !ExternalServices.IsAvailable(ExternalServices.Players))
                ExternalServices.Players = new ServiceAccount(SocialId.GooglePlay);
            if (viewBackendMessage) ShowGreeting();
        });

    /// <summary>
    /// Shows a seasonal greeting once, if the server has requested it. If the player isn't in the menu, or another window is open, the
    /// greeting is postponed until after the next battle.
    /// </summary>
    /// <returns>Whether a greeting was shown.</returns>
    public static bool ShowGreeting() =>
        ShowGreeting("Christmas", static window => window.SetChritsmas()) || ShowGreeting("NEWYEAR", static window => window.SetNewYear());

    /// <summary>Whether today's date is from 23 December to 6 January.</summary>
    private static bool IsHolidaySeason => Clock.Local.AddDays(9).DayOfYear <= 15;

    private static bool ShowGreeting(string preference, Action<WindowsSystemMessagesuUI> setGreeting)
    {
        if (Preferences.GetInteger(preference) != 1) return false;
        if (MenuManager.Instance == null || WindowManager.IsActiveWindowGameMenuOrOptions) return false;
        Preferences.Set(preference, 0);
        if (!IsHolidaySeason) return false; // the greeting is out of date
        if (WindowManager.ShowWindowSystemMessage() is { } window) setGreeting(window);
        return true;
    }

    /// <summary>
    /// Requests the developers' message. Each menu does this once, because a change of scene may have cancelled the last request.
    /// </summary>
    public void ReadBackendMessage()
    {
        if (!IsReady || _hasRequestedMessage) return;
        _hasRequestedMessage = true;
        PostParams form = new()
        {
            { "lbm", UserSettings.Instance.LastBackendMessageId }, { "lng", Locale.Instance.UserLanguage },
            { "b", Dice.NextInteger(1, int.MaxValue) },
        };
        StartRequest(Endpoints.BackendMessage, form, reply =>
        {
            BackEndMessageJson = reply;
            IsBackendMessage = true;
        }, () => IsBackendMessage = true);
    }

    public void UploadNews() => StartRequest(Endpoints.PostNews, new() { { "news", UserSettings.Instance.LastNewsDateHour } });

    /// <summary>
    /// Asks the server for the latest version. The reply is ignored, because the request only feeds the server's statistics.
    /// </summary>
    public void GetLastGameCodeVersion() => StartRequest(Endpoints.LastVersion, new() { { "b", Dice.NextInteger(1, int.MaxValue) } });

    public void GetBadWords() => StartRequest(Endpoints.BadWords, new(), static reply => BadWords.AddNewPairs(reply.Split('\n')));

    /// <summary>
    /// Asks the server whether the player is banned. The reply also shows whether they have signed in on another machine.
    /// </summary>
    public void IsUserBanned() => StartRequest(Endpoints.IsUserBanned, new(), static reply =>
    {
        if (reply == Replies.Yes) HandleBan();
    });

    /// <summary>Tells the player that they are banned. During a battle, this is postponed until they have left it.</summary>
    private static void HandleBan()
    {
        State = LoginState.CheaterEnd;
        if (Registry<GameManager>.NewestComponent != null) return;
        LobbyManageruUI.Instance?.OnClickBackButton(); // leaves the lobby, because banned players can't join a battle
        if (MenuManager.Instance is not { } menu) return;
        menu.SetAsBan();
        WarnIfCannotPlay();
    }

    /// <summary>Reports network events of a battle to the server, if <see cref="AppManager.IsDebugNet"/> is on.</summary>
    /// <param name="type">0 for a hit, 1 for the battle's result.</param>
    public void LogDebugNet(
        string roomName, string myNick, string otherNick, int type, string text, string score, bool isTeamA, bool isAI) =>
        StartRequest(Endpoints.LogDebugNet, new()
        {
            { "rona", roomName }, { "mnick", myNick }, { "onick", otherNick },
            { "type", type }, { "text", text }, { "score", score }, { "isteama", isTeamA }, { "isai", isAI },
        });

    /// <summary>
    /// Sends a log message to the developers, so that they can diagnose a problem on this machine. See <see cref="Log"/>.
    /// </summary>
    public void DeveloperLog(string message) => StartRequest(Endpoints.BackEndLog, new() { { "msg", message } });

    public void BackEndAnalytics(string text) => StartRequest(Endpoints.Analytics, new() { { "text", text } });
}
