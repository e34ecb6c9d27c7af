namespace Fenwaith.Game;

/// <summary>Shortcuts to single requests. The game itself uses the classes that send them.</summary>
public sealed partial class BackEndManager
{
    public sealed class PostParams(string? deviceName = null) : RequestForm(deviceName)
    {
        public string? Device => DeviceName;
        public IReadOnlyDictionary<string, string> GetParams() => new Dictionary<string, string>(this);
    }

    public bool IsBuyProduct { get => IsPurchaseOpen; set => IsPurchaseOpen = value; }
    public static string BuildBackendUrl(string path) => AppConstant.baseNewUrl + path;
    public void OnLoggedIn() => FollowUp.CompleteSignIn();

    public static void Log(string message)
    {
        if (Registry<BackEndManager>.NewestComponent is { } instance) instance.Requests.WriteLog(message);
        else Engine.Log.Info(message);
    }

    // The player's account
    public static bool IsAutomaticLinkToSocial => Session.HasAcceptedLinkOffer;
    public static string GetAccountId() => Session.AccountId;
    public bool IsBestBackupUploaded => Session.IsProfileCompared;
    public bool IsChangeUser => Requests.IsAccountChanging;
    public void IsMigrated(bool isFirstStartEver) => SignIn.Start();
    public void CreateAccountWithoutPanel() => Registration.CreateGuestAccount();
    public void LoginWithPassword() => SignIn.SignIn();
    public void LogInEditor() => SignIn.SignIn();
    public void ChangeUser(string nick, string password) => Accounts.SignIn(nick, password);
    public void CreateAccount(string nick, string password) => Accounts.Create(nick, password);
    public void CreateNewAccount(string nick, string password, string mail) => Accounts.CreateIfFree(nick, password, mail);
    public void ShowConfirmNick(string nick, string mail) => Accounts.ConfirmNick(nick, mail);
    public void ForgotPassword(string nick, string mail) => Accounts.RequestResetCode(nick, mail);
    public void ChangePassword(string newPassword) => Accounts.ChangePassword(newPassword);
    public void ChangeEmail(string newEmail) => Accounts.ChangeMail(newEmail);
    public void SendUserInfo(string mail) => Accounts.AddMail(mail);
    public void ChangeNick(string newNick) => Accounts.BuyNick(newNick);
    public void ChangeNickFirst(string newNick) => Accounts.ChangeNickForFree(newNick);

    // Accounts at external services
    public void LoginToSocial(SocialId kind, Action<LinkedAccount> onSignedIn) => Services.SignInToService(kind, onSignedIn);
    public void LoginToSocial(SocialId kind) => Services.SignInAndLink(kind);
    public void LoginToGoogle() => Services.SignInAndLink(SocialId.GooglePlay);
    public void LoginToIOS() => Services.SignInAndLink(SocialId.GameCenter);
    public void LoginToBackEndSocial(LinkedAccount link) => Services.LinkOrOpenAccount(link);
    public void MigrateToSocial(LinkedAccount link) => Services.Link(link, canSwitchAccount: true);
    public void MigrateToSocialAutomatic(LinkedAccount link) => Services.Link(link, canSwitchAccount: false);
    public void LinkToSocialAutomatic(LinkedAccount link) => Services.LinkAsOffered(link);

    // The player's profile, money and purchases
    public RetryableRequest transmissionError => Session.UnsentData.LostRequests;
    public void SyncWithBackend() => ProfileComparison.CompareIfDue();
    public void BackupAccount() => Profiles.Backup();
    public void BackupAccountDelayed() => Profiles.BackupLater();
    public void SaveCoins(int coins) => WalletReports.SaveCoins(coins);
    public void SaveGold(int gold) => WalletReports.SaveGold(gold);
    public void SavePlatinumBattles(string platinumBattles) => WalletReports.SavePremiumBattles(platinumBattles);
    public void PurchaseCoins() => WalletReports.SaveBalances();
    public void ChangeUserAccount(string type, int price) => WalletReports.ReportPrice(type, price);
    public void UploadClickToAds() => WalletReports.ReportWatchedAd();
    public void SaveShoppingEvent(string reason) => WalletReports.ReportShopping(reason);
    public void ConsumeGoldsAndCoins(int gold, int coins, ChangeAccountPrice reason) => WalletReports.ReportSpending(gold, coins, reason);
    public void AddGoldsAndCoins(int gold, int coins, ChangeAccountPrice reason) => WalletReports.ReportIncome(gold, coins, reason);
    public void PurchaseTank(int tankId) => Purchases.ReportVehicle(tankId);
    public void PurchaseWeapon(int weaponId) => Purchases.ReportWeapon(weaponId);
    public void PurchaseBooster(BoosterId boosterId, int tankId) => Purchases.ReportBooster(boosterId, tankId);
    public void PurchaseProduct(string orderId, string productId) => Purchases.ReportProduct(orderId, productId);
    public void UploadTankUpgrades(int tankId) => Purchases.UploadVehicleUpgrades(tankId);
    public void UploadWeaponUpgrades(int weaponId) => Purchases.UploadWeaponUpgrades(weaponId);

    // Battles, settings and prices
    public void UploadGameResults() => Battles.UploadResults();
    public void UploadTankStatistic(int tankId) => Battles.UploadVehicleStatistics(tankId);
    public void UploadClanWarResult() => WarReports.ReportResult();
    public void UploadSetup() => Settings.UploadOptions();
    public void UploadSetupBlaster() => Settings.UploadControllerButtons();
    public void SaveArangeControl() => Settings.UploadTouchControls();
    public void SaveTapPointer() => Settings.UploadHelpPointers();
    public void SaveMedals() => Settings.UploadMedals();
    public void SaveAchievements() => Settings.UploadAchievements();
    public void SendFacebook() => Settings.ReportSocialPageVisit();
    public void GetMyOrderInLeaderBoard() => Settings.FetchRank(static rank => StatisticsController.Instance?.leaderboard_panel.SetArrows(rank));
    public void GetMedals() => Prices.FetchMedalRewards();
    public void GetAchievement() => Prices.FetchAchievementRewards();
    public void GetTierPrice() => Prices.FetchVehiclePrices();
    public static void SaveMedalsPrice(string price) => PriceLists.StoreMedalReward(price);
    public static void SaveAchievementPrice(string price) => PriceLists.StoreAchievementReward(price);
    public static void SaveTierPrice(string price) => PriceLists.StoreVehiclePrice(price);

    // Chats
    public void SendPublicMessage(ChatMessage message) => Chat.SendPublic(message);
    public void SendPrivateMessage(ChatMessage message, string nick) => Chat.SendPrivate(message, nick);
    public void SendPlatoonChatMessage(ChatMessage message, string teammate) => Chat.SendToTeammate(message, teammate);
    internal void SendClanChatMessage(ChatMessage message) => Chat.SendToClan(message);
    internal void SendClanWarChatMessage(ChatMessage message) => Chat.SendToWarTeam(message);
    public void RecievePublicMessage(int lastMessageNumber) => Chat.FetchPublic(lastMessageNumber, Social.Instance.PublicChat.Receive);
    public void GetPlatoonChatMessage(string teammate) => Social.Instance.Platoon.Chat.Fetch(teammate);
    internal void RecievePrivateMessage(int lastMessageNumber, string nick, ChatMessageHandler onMessages) =>
        Chat.FetchPrivate(lastMessageNumber, nick, onMessages);
    internal void GetClanChatMessage(int lastMessageNumber, ChatMessageHandler onMessages) =>
        Chat.FetchClan(lastMessageNumber, onMessages);
    internal void GetNewClanWarChatMessage(int lastMessageNumber, ChatMessageHandler onMessages) =>
        Chat.FetchWarTeam(lastMessageNumber, onMessages);

    // Other players
    public void FindUser(string partOfName, Action<IReadOnlyList<string>> onFound) => Players.FindNicks(partOfName, onFound);
    public void GetBusyList(PlayerListKind list) => Social.Instance.PlayerActivity.FetchBusyPlayers(list);
    public void UserIsBusy(string nick) => Players.CheckIfBusy(nick, isBusy =>
    {
        var busyFriends = Social.Instance.PlayerActivity.BusyFriends;
        if (isBusy) busyFriends.Add(nick);
        else busyFriends.Remove(nick);
    });
    public void SaveUserList(PlayerListKind list, string nicks) => Players.SaveList(list, nicks);
    public void AddChatCheater(string nick) => BanWindow.BanFromChats(nick);
    public void SaveUserBanned(string nick, string reason, Action<bool> onReply) => Players.BanFromGame(nick, reason, onReply);
    public void SaveUserBannedFromNick(string nick, string reason, Action<bool> onReply) => Players.BanForNick(nick, reason, onReply);
    internal void GetNotifications(Action<string> onReply) => Inbox.FetchNotifications(onReply);
    public void DeleteNotification(string id) => Inbox.DeleteNotification(id);
    public void SetMessageAsRead(string id) => Inbox.MarkAsRead(id);
    public void GetCustomNotifications(string fromNick, string messageType, Action<string> onFound) =>
        Inbox.FetchInvitation(fromNick, messageType, onFound);
    public void SendNotification(string nick, string code, string message, Action? onStored = null) =>
        Inbox.SendNotification(nick, code, message, onStored);

    // Clans and their wars
    internal void GetClanList(Action<string> onReply) => Clans.FetchOwnClan(onReply);
    internal void CreateClan(string name, string tag, Action<string> onReply) => Clans.Create(name, tag, onReply);
    internal void DeleteClan(Action<string> onReply) => Clans.Delete(onReply);
    internal void AddUserToClan(string clan, string nick, Action<string> onReply) => Clans.AddMember(clan, nick, onReply);
    internal void DeleteClanUser(string nick, Action<string> onReply) => Clans.RemoveMember(nick, onReply);
    internal void SetClanRole(string nick, int clanRole, Action<string> onReply) => Clans.SetRole(nick, clanRole, onReply);
    public void FindClan(string name, Action<IReadOnlyList<ClanItem>> onFound) => Clans.Find(name, onFound);
    public void FindClanForWar(string name, Action<IReadOnlyList<ClanItem>> onFound) => Clans.FindOpponents(name, onFound);
    internal void CheckUserCountInCLan(string clan, Action<int?> onCounted) => Clans.CountMembers(clan, onCounted);
    internal void FindClanAndSendNotifications(string clan, string code, string text) => ClanWars.NotifyCommanders(clan, code, text);
    internal void CheckIfUserIsFreeForClan(string nick, Action<Phrase> onRefused, Action onFree) =>
        Clans.CheckIfCanJoin(nick, onRefused, onFree);
    internal void CheckIfUserISInClan(string nick, Action<Phrase> onRecentlyLeft, Action<Phrase> onHasClan, Action onFree) =>
        Clans.CheckIfCanBeInvited(nick, onRecentlyLeft, onHasClan, onFree);
    internal void GetServerTime(Action<string> onReply) => ClanWars.FetchServerTime(onReply);
    internal void GetClanWar(Action<string> onReply) => ClanWars.FetchWar(onReply);
    internal void AddClanWar(string enemyTag, Action<string> onReply) => ClanWars.Challenge(enemyTag, onReply);
    internal void ControlClanBattleWar(string roomName, Action<string> onReply) => ClanWars.CheckRoom(roomName, onReply);
    internal void GetRpcMessageToBackend(Action<string> onReply) => ClanWars.FetchTeamChange(onReply);
    internal void GetClanStatistics(Action<string> onReply) => ClanWars.FetchStatistics(onReply);
    internal void GetBrigadeLeaderBoard(Action<string> onReply) => ClanWars.FetchLeaderBoard(onReply);
    internal void SetRpcMessageToBackend(string type, string change, Action<string> onStored) =>
        ClanWars.SaveTeamChange(type, change, onStored);

    // Messages from and to the developers
    public bool IsBackendMessage { get; private set; }
    public string? BackEndMessageJson { get; private set; }
    public void ReadBackendMessage() =>
        Developers.FetchMessage(reply => (IsBackendMessage, BackEndMessageJson) = (true, reply));
    internal void GetGameProperties() => Developers.FetchGameProperties(ServerUpdates.ApplyGameProperties);
    public void GetLastVersion() => Developers.FetchNewestVersion();
    public void GetLastGameCodeVersion() => Developers.ReportVersionCheck();
    public void GetBadWords() => Developers.FetchBadWords();
    public void IsUserBanned() => Battles.CheckBan();
    public void UploadNews() => Developers.ReportReadNews();
    public void DeveloperLog(string message) => Requests.SendLog(message);
    public void BackEndAnalytics(string text) => Developers.SendAnalytics(text);
    public void LogDebugNet(
        string roomName, string myNick, string otherNick, int type, string text, string score, bool isTeamA, bool isAI) =>
        Battles.SendBattleEvent(new(roomName, myNick, otherNick, type, text, score, isTeamA, isAI));
}
