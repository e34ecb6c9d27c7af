namespace Fenwaith.Game;

/// <summary>Updates the screens of the current scene after replies from the server, so that the requests don't need to know any screen.</summary>
internal static class ServerUpdates
{
    public static void Connect(BackEndManager server, ServerRequests requests, NickChange nickChange)
    {
        requests.TrustLost += WarnAboutUnknownServer;
        server.ProfileComparison.Compared += ShowProfile;
        server.Prices.Changed += ShowPrices;
        server.Purchases.Purchased += AchievementController.UpdateProgress;
        server.Purchases.ProductConfirmed += static productId => FacebookAnalytics.Instance?.LogFacebookEvent("Purchase", productId);
        nickChange.Ordering += CancelConnecting;
        nickChange.NameChanged += ShowNewNick;
        server.Chat.MessageStored += static (lobbyCall, text) => ChatManager.Instance?.Call(lobbyCall, text);
        server.Chat.SenderBanned += Social.Instance.ChatBan.ApplyServerBan;
        server.ClanWars.CommanderNotified += static nick => ChatManager.Instance?.Call(LobbyCalls.WarsChanged, "", nick);
    }

    /// <summary>Applies the settings that the server sends to all players.</summary>
    public static void ApplyGameProperties(string properties)
    {
        Social.Instance.ChatBan.ClearServerBan();
        GamePropertiesManager.RestoreFromString(properties);
        var isGamesAccountOffered = Preferences.GetInteger(GamePropertyKeys.HasGamesAccount) == 1;
        if (isGamesAccountOffered && !ExternalServices.IsAvailable(ExternalServices.Players))
            ExternalServices.Players = new ServiceAccount(SocialId.GooglePlay);
    }

    /// <summary>Called when the profile has been compared with the server's copy, which may have replaced it.</summary>
    private static void ShowProfile()
    {
        AchievementController.Instance?.FetchRewardsAndUpdate();
        HangarFrame.Refresh();
        StartManager.Instance?.CompleteUpgrades();
        TapPointerController.Instance?.ShowNextStep();
        ChatManager.Instance?.Setup();
        StartManager.Instance?.ReloadIfLanguageChanged(); // last, because this replaces the scene
    }

    /// <summary>Warns the player. From then on, the menu shows why they aren't signed in.</summary>
    private static void WarnAboutUnknownServer()
    {
        if (MenuManager.Instance != null) WindowManager.ShowWindowSystemMessage()?.SetLabelUnknownServer();
    }

    private static void ShowPrices()
    {
        foreach (var overlay in Registry<IHangarOverlay>.All)
            if (overlay is HangarPage { IsOpen: true } hangarPage) hangarPage.Refresh();
    }

    /// <summary>Stops an attempt to connect that uses the player's old name. An existing connection stays open.</summary>
    private static void CancelConnecting()
    {
        if (!GameNetwork.IsConnected) GameNetwork.DisconnectFromServer();
    }

    private static void ShowNewNick(bool isFree)
    {
        ChatManager.Instance?.Setup(); // reconnects the chat, because other players only know the old name
        if (!isFree) MenuSounds.PlayPurchase();
        AccountPanelController.Instance?.OfferMail();
    }
}

/// <summary>Greetings for Christmas and the New Year. The server requests one by setting a preference to 1.</summary>
internal static class SeasonalGreeting
{
    private static bool IsHolidaySeason => Clock.Local is { Month: 12, Day: >= 23 } or { Month: 1, Day: <= 6 };

    /// <summary>Shows a requested greeting once, when the menu is open without a window.</summary>
    /// <returns>Whether a greeting was shown.</returns>
    public static bool Show() =>
        ShowOnce("Christmas", static window => window.SetChritsmas()) || ShowOnce("NEWYEAR", static window => window.SetNewYear());

    private static bool ShowOnce(string requestPreference, Action<WindowsSystemMessagesuUI> setGreeting)
    {
        if (Preferences.GetInteger(requestPreference) != 1) return false;
        if (MenuManager.Instance == null || GameWindow.IsAnyOpen) return false;
        Preferences.Set(requestPreference, 0);
        if (!IsHolidaySeason) return false; // the request is out of date
        if (WindowManager.ShowWindowSystemMessage() is { } window) setGreeting(window);
        return true;
    }
}
