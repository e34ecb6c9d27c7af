using System.Diagnostics;
using System.Threading;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A simulated player who plays one battle after another in real time, and uses everything in the hangar in between.</summary>
internal sealed class RegularPlayer : SimulatedNewPlayer
{
    private const double FrameDuration = 1 / 60.0, TeammateWaitSeconds = 25;
    private const double MaxBattleSeconds = 400;
    private const int CoinsPerRound = 20_000, ClanFounderOdds = 6;

    private readonly GameHost _game;
    private readonly Random _random;
    private readonly Action[] _hangarActions;

    public RegularPlayer(GameHost game, int seed) : base(game)
    {
        _game = game;
        _random = new(seed);
        _hangarActions = [BuyVehicle, BuyUpgrades, BuyBooster, BuyInShop, SendChatMessages, ReadInbox, ViewRankings];
        Clock.FollowRealTime();
    }

    /// <summary>Goes from the hangar into a battle and back.</summary>
    /// <param name="latestEndTime">The latest time to leave the battle, in seconds since the game started.</param>
    public void PlayBattle(double latestEndTime)
    {
        UserManager.Instance.Wallet.AddCoins(CoinsPerRound); // provides enough money for purchases in every round
        for (var i = 0; i < 3; i++)
        {
            _hangarActions[_random.Next(_hangarActions.Length)]();
            CloseWindows();
        }
        if (!TryJoinPlatoonBattle()) Click(UiText.Play);
        var isLeavingEarly = _random.Next(5) == 0;
        FightFromLobby(isLeavingEarly ? _random.Next(60) : Math.Min(latestEndTime - Clock.RealTime, MaxBattleSeconds));
        CloseWindows();
    }

    /// <summary>Closes the news and other windows that open by themselves, until only the hangar is visible.</summary>
    public void CloseWindows()
    {
        AdvanceUntil("the menu", static () => Scenes.Name == AppConstant.SceneMainMenu);
        Wait(1.5);
        for (var attempts = 0; attempts < 10 && (GameWindow.IsAnyOpen || !MonkeyBench.IsInHangar()); attempts++)
        {
            Press(Key.Escape);
            Wait(0.5);
        }
    }

    // ---- activities in the hangar ----

    private void BuyVehicle()
    {
        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.All[_random.Next(Tanks.All.Length)].Id);
        Wait(1);
        PanelSelectorInfouUI.Instance.Offer.Press();
    }

    private void BuyUpgrades()
    {
        for (var i = 0; i < 2; i++)
        {
            UpgradeuUI.Instance!.Open(PossessionsSnapshot.UpgradeKinds[_random.Next(PossessionsSnapshot.UpgradeKinds.Length)]);
            Wait(1);
            UpgradeuUI.Instance.Offer.Press();
        }
    }

    private void BuyBooster()
    {
        BoosterSlotPaneluUI.Instance!.Open((SlotId)_random.Next(1, 5));
        Wait(1);
        BoosterSlotPaneluUI.Instance.Offer.Press();
    }

    private void BuyInShop()
    {
        ShopPanelController.Instance!.Open(ShoppingEnum.Golds);
        Wait(1);
        ShopPanelController.Instance.ProductTiles[_random.Next(ShopPanelController.Instance.ProductTiles.Count)].OnClickButton();
        Wait(1.1);
        Press(Key.Enter); // confirms the purchase
    }

    private void SendChatMessages()
    {
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        Wait(1);
        Social.Instance.PublicChat.Send($"who is coming along, battle {UserSettings.Instance.LifetimeTotals.CountBattles()}?");
        if (ChatManager.GetUserList() is [var otherPlayer, ..]) Social.Instance.PrivateChats.Request(otherPlayer.Name);
        foreach (var conversation in Social.Instance.PrivateChats.All.ToArray())
        {
            if (conversation.HasNewMessage) Social.Instance.PrivateChats.OnViewed(conversation);
            else if (conversation.HasBegun) Social.Instance.PrivateChats.Send(conversation, $"hello {_random.Next(1000)}");
        }
    }

    /// <summary>
    /// Accepts clan invitations and requests, and deletes all other messages. A player without a clan joins or founds one.
    /// </summary>
    private void ReadInbox()
    {
        ChatPanelController.Instance!.Open(ActualChatPanel.Notification);
        Wait(1);
        foreach (var message in Social.Instance.Inbox.Notes.ToArray())
        {
            var isClanMessage = message.MessageCode is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;
            if (isClanMessage) Social.Instance.ClanActions.Answers.Answer(message, isAccepted: true, static _ => { });
            else Social.Instance.Inbox.Delete(message);
        }
        ChatPanelController.Instance.Open(ActualChatPanel.Clan);
        Wait(1);
        if (Social.Instance.Clan.IsJoined) Social.Instance.Clan.SendMessage($"hello {_random.Next(1000)}");
        else if (_random.Next(ClanFounderOdds) == 0)
        {
            UserManager.Instance.Wallet.AddCoins(ClanFounding.Price);
            var name = $"Clan {_random.Next(10_000)}";
            Social.Instance.ClanActions.Founding.Found(name, name[^3..], static _ => { });
        }
        else BackEndManager.Instance!.Clans.Find("Clan", static clans =>
        {
            if (clans.Count > 0) Social.Instance.ClanActions.Recruiting.AskToJoin(clans[0], static _ => { });
        });
        Wait(1);
    }

    private void ViewRankings()
    {
        StatisticsController.Instance!.Open();
        Wait(1);
        if (Social.Instance.Clan.IsJoined) BrigadeStatistics.Instance!.Open();
    }

    /// <returns>Whether the player is about to enter a battle with another platoon member.</returns>
    private bool TryJoinPlatoonBattle()
    {
        if ((Social.Instance.Platoon.State.Stage == PlatoonStage.Invited)) Social.Instance.PlatoonActions.Invitations.Accept();
        else if (!Social.Instance.Platoon.State.IsInPlatoon && _random.Next(2) == 0)
        {
            if (ChatManager.GetUserList() is [.., var otherPlayer]) Social.Instance.PlatoonActions.Invitations.Invite(otherPlayer.Name);
        }
        ChatPanelController.Instance!.Open(ActualChatPanel.Platoon);
        for (var endTime = Clock.Now + TeammateWaitSeconds; Social.Instance.Platoon.TeammateNick != ""; Wait(0.2))
        {
            if (Scenes.Name == AppConstant.SceneLobby) return true;
            if (Clock.Now > endTime && ChatManager.Instance is not { IsPlatoonActual: true }) break;
            if ((Social.Instance.Platoon.State.Stage != PlatoonStage.Separated) && !Social.Instance.Platoon.State.IsReady) Social.Instance.PlatoonActions.Readiness.Toggle();
            if (Social.Instance.Platoon.State.CanPlay) ChatManager.Instance!.StartPlatoonBattle();
        }
        Social.Instance.Platoon.Leave();
        CloseWindows();
        return false;
    }

    /// <summary>Runs the game in real time, at up to 60 frames per second.</summary>
    protected override void Wait(double seconds)
    {
        for (var endTime = Clock.RealTime + seconds; Clock.RealTime < endTime && !App.IsQuitting;)
        {
            var startTime = Stopwatch.GetTimestamp();
            _game.RunFrame();
            var remainingSeconds = FrameDuration - Stopwatch.GetElapsedTime(startTime).TotalSeconds;
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0.001, remainingSeconds)));
        }
    }
}
