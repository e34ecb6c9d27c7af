using System.Diagnostics;
using System.Threading;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A simulated player who plays one battle after another in real time, and uses everything in the hangar in between.</summary>
internal sealed class RegularPlayer : Newcomer
{
    private const double Frame = 1 / 60.0, SecondsForMate = 25;
    private const double MaxBattleSeconds = 400;
    private const int CoinsPerRound = 20_000, FounderOneIn = 6;

    private readonly GameHost _game;
    private readonly Random _chance;
    private readonly Action[] _hangarActions;

    public RegularPlayer(GameHost game, int seed) : base(game)
    {
        _game = game;
        _chance = new(seed);
        _hangarActions = [BuyVehicle, Upgrade, TakeBooster, Shop, Chat, ReadInbox, LookAtRankings];
        Clock.FollowRealTime();
    }

    /// <summary>Goes from the hangar into a battle and back.</summary>
    /// <param name="latest">The latest time to leave the battle, in seconds since the game started.</param>
    public void PlayRound(double latest)
    {
        UserManager.Instance.AddCoins(CoinsPerRound); // otherwise the player would soon be unable to buy anything
        for (var i = 0; i < 3; i++)
        {
            _hangarActions[_chance.Next(_hangarActions.Length)]();
            CloseWindows();
        }
        if (!TryJoinPlatoonBattle()) Click(Words.Play);
        var leavesEarly = _chance.Next(5) == 0;
        FightFromLobby(leavesEarly ? _chance.Next(60) : Math.Min(latest - Clock.SinceStart, MaxBattleSeconds));
        CloseWindows();
    }

    /// <summary>Closes the news and other windows that open by themselves, until only the hangar is visible.</summary>
    public void CloseWindows()
    {
        Until("the menu", static () => Scenes.Name == AppConstant.SceneMainMenu);
        Wait(1.5);
        for (var tries = 0; tries < 10 && (WindowManager.IsActiveWindowGameMenuOrOptions || !MonkeyBench.IsInHangar()); tries++)
        {
            Press(Key.Escape);
            Wait(0.5);
        }
    }

    // ---- activities in the hangar ----

    private void BuyVehicle()
    {
        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.All[_chance.Next(Tanks.All.Length)].GetTankID());
        Wait(1);
        PanelSelectorInfouUI.Instance.Offer.Press();
    }

    private void Upgrade()
    {
        for (var i = 0; i < 2; i++)
        {
            UpgradeuUI.Instance!.Open(PossessionsSnapshot.Kinds[_chance.Next(PossessionsSnapshot.Kinds.Length)]);
            Wait(1);
            UpgradeuUI.Instance.Offer.Press();
        }
    }

    private void TakeBooster()
    {
        BoosterSlotPaneluUI.Instance!.Open((SlotId)_chance.Next(1, 5));
        Wait(1);
        BoosterSlotPaneluUI.Instance.Offer.Press();
    }

    private void Shop()
    {
        ShopPanelController.Instance!.Open(ShoppingEnum.Golds);
        Wait(1);
        ShopPanelController.Instance.Items[_chance.Next(ShopPanelController.Instance.Items.Count)].OnClickButton();
        Wait(1.1);
        Press(Key.Enter); // confirms the purchase
    }

    private void Chat()
    {
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        Wait(1);
        ChatManager.SendAllChatMessage($"who is coming along, battle {TankManager.Instance.GetAllBattles()}?");
        if (ChatManager.GetUserList() is [var other, ..]) RequestController.SendPrivateRequest(other.Name);
        foreach (var talk in PrivateUserCollection.UserMessages.ToArray())
        {
            if (talk.NewMessage) RequestController.MarkPrivateRead(talk);
            else if (talk.Accepted) RequestController.SendPrivateMessage(talk, $"hello {_chance.Next(1000)}");
        }
    }

    /// <summary>
    /// Accepts clan invitations and requests, and deletes all other messages. A player without a clan joins or founds one.
    /// </summary>
    private void ReadInbox()
    {
        ChatPanelController.Instatce!.Open(ActualChatPanel.Notification);
        Wait(1);
        foreach (var note in NotificationController.Notes.ToArray())
        {
            var isOfClan = note.MessageCode is NoteCodes.ClanInvitation or NoteCodes.ClanRequest;
            if (isOfClan) ClanManager.Answer(note, isWelcome: true, static _ => { });
            else NotificationController.DeleteMessage(note);
        }
        ChatPanelController.Instatce.Open(ActualChatPanel.Clan);
        Wait(1);
        if (ClanManager.HasClan) ClanManager.SendClanMessage($"hello {_chance.Next(1000)}");
        else if (_chance.Next(FounderOneIn) == 0)
        {
            UserManager.Instance.AddCoins(ClanManager.CoinCount);
            var name = $"Clan {_chance.Next(10_000)}";
            ClanManager.CreateClan(name, name[^3..], static _ => { });
        }
        else BackEndManager.Instance!.FindClan("Clan", static clans =>
        {
            if (clans.Count > 0) ClanManager.JoinToClan(clans[0], static _ => { });
        });
        Wait(1);
    }

    private void LookAtRankings()
    {
        StatisticsController.Instance!.ShowPanel();
        Wait(1);
        if (ClanManager.HasClan) BrigadeStatistics.Instatce!.ShowPanel();
    }

    /// <returns>Whether the player is about to enter a battle with another platoon member.</returns>
    private bool TryJoinPlatoonBattle()
    {
        if (PlatoonController.IsInvited) PlatoonController.Accept();
        else if (!PlatoonController.IsInPlatoon && _chance.Next(2) == 0)
        {
            if (ChatManager.GetUserList() is [.., var other]) PlatoonController.Invite(other.Name);
        }
        ChatPanelController.Instatce!.Open(ActualChatPanel.Platoon);
        for (var end = Clock.Now + SecondsForMate; PlatoonController.PlatoonFriendName != ""; Wait(0.2))
        {
            if (Scenes.Name == AppConstant.SceneLobby) return true;
            if (Clock.Now > end && ChatManager.Instance is not { IsPlatoonActual: true }) break;
            if (PlatoonController.IsSynchro && !PlatoonController.IsReady) PlatoonController.ToggleReady();
            if (PlatoonController.CanPlay) ChatManager.Instance!.OnClickMakeTeamPlay();
        }
        PlatoonController.Leave();
        CloseWindows();
        return false;
    }

    /// <summary>Runs the game in real time, at up to 60 frames per second.</summary>
    protected override void Wait(double seconds)
    {
        for (var end = Clock.SinceStart + seconds; Clock.SinceStart < end && !App.IsQuitting;)
        {
            var begun = Stopwatch.GetTimestamp();
            _game.RunFrame();
            var left = Frame - Stopwatch.GetElapsedTime(begun).TotalSeconds;
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0.001, left)));
        }
    }
}
