namespace Fenwaith.Game;

/// <summary>The results page after a battle. Everything it shows is already stored in the profile.</summary>
public class ResultsPage : Component
{
    private const float OfferDelaySeconds = 1;

    public required bool HasOffers { get; init; } // false for a bot host, which has no player
    public required UserSettings Profile { get; init; }
    public required GameStats Stats { get; init; }
    public required BackEndManager BackEnd { get; init; }
    public required LevelProgressPanel Rank { get; init; }
    public required MedalResultController Medals { get; init; }
    public required FreeCoinsOffer GiftOffer { get; init; }
    public required RatingPrompt RatingPrompt { get; init; }

    private bool _areControllerButtonsReleased; // since the battle; until then, they are ignored

    public override void OnStarted()
    {
        BackEnd.Battles.UploadLastBattle();
        Rank.BeginCounting(Stats.GetMyPlayerStats().Reward.Experience);
        Rank.OnPointsCounted = Medals.ShowMedals;
        EndedSession.WarnIfCannotPlay(); // if a sign-in on another machine has ended the battle, tells the player so
        if (HasOffers) Medals.OnAllMedalsShown = () => RunAfter(OfferDelaySeconds, ShowOffers);
    }

    private void ShowOffers()
    {
        GiftOffer.Offer();
        RatingPrompt.ShowQuestion(Stats.GameResult);
    }

    public override void OnFrame()
    {
        var isMenuPressed = Profile.ControllerButtons.IsDown(ControllerAction.Menu);
        var isPlayPressed = Profile.ControllerButtons.IsDown(ControllerAction.Play);
        if (!isMenuPressed && !isPlayPressed) _areControllerButtonsReleased = true;
        else if (!_areControllerButtonsReleased || ShopPanelController.Instance is { IsOpen: true }) return;
        else if (isMenuPressed) OnClickMainMenuButton();
        else if (BattleLauncher.IsNextBattleOffered) OnClickPlayButton();
    }

    public void OnClickMainMenuButton() => GameScenes.LoadMenu();

    public void OnClickPlayButton()
    {
        if (EndedSession.WarnIfCannotPlay()) return;
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadLobby();
    }
}
