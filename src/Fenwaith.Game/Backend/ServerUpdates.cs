namespace Fenwaith.Game;

/// <summary>Updates the screens of the current scene after replies from the server, so that the requests don't need to know any screen.</summary>
internal static class ServerUpdates
{
    public static void Subscribe(BackEndManager server)
    {
        server.Requests.TrustLost += WarnAboutUnknownServer;
        server.ProfileComparison.Compared += ShowProfile;
        server.Prices.Changed += ShowPrices;
        server.Purchases.Purchased += AchievementController.UpdateProgress;
        server.Purchases.ProductConfirmed += static productId => FacebookAnalytics.Instance?.LogFacebookEvent("Purchase", productId);
        server.NickChange.Ordering += CancelConnecting;
        server.NickChange.NameChanged += ShowNewNick;
        server.Chat.MessageStored += static (lobbyCall, text) => ChatManager.Instance?.Call(lobbyCall, text);
        server.Chat.SenderBanned += Social.Instance.ChatBan.ApplyServerBan;
        server.ClanWars.CommanderNotified += static nick => ChatManager.Instance?.Call(LobbyCalls.WarsChanged, "", nick);
    }

    /// <summary>Applies the settings that the server sends to all players, and the player's ban from the chats, if there is one.</summary>
    public static void ApplyGameProperties(string properties)
    {
        Social.Instance.ChatBan.ClearServerBan(); // the properties contain the ban again if it still applies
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
        if (MenuManager.Instance != null) MenuMessageWindow.Open()?.Show(SystemMessages.UnknownServer);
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
