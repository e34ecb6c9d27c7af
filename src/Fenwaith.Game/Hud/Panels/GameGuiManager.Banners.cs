namespace Fenwaith.Game;

// Large banners over the battle: its start, its result, and events at flags and bases.
public sealed partial class GameGuiManager
{
    private const float SecondsOfFlagBanner = 3;

    /// <summary>Seconds until the result is announced, because the announcer comments on the captured flag first.</summary>
    private const float ResultVoiceDelay = 2;

    public Node? start { get; init; }
    public Node? draw { get; init; }

    /// <summary>Banners for victory and defeat. Each has the reason below it: a flag or base, or the destruction of all enemies.</summary>
    public Node? victory { get; init; }
    public Node? victoryFlag { get; init; }
    public Node? victoryTanks { get; init; }
    public Node? defeat { get; init; }
    public Node? defeatFlag { get; init; }
    public Node? defeatTanks { get; init; }

    public Node? friendlyFlagMissing { get; init; }
    public Node? ctfFriendlyFlagReturned { get; init; }
    public Node? ctfFriendlyFlagStolen { get; init; }
    public Node? ctfEnemyFlagStolen { get; init; }
    public Node? ctfDeliverTheFlag { get; init; }

    public BaseProgressbar? MainBaseProgressbar { get; init; }
    public BaseProgressbar? SecondaryBaseProgressbar { get; init; }

    /// <param name="ctfGameResult">NA if neither a flag nor a base decided the battle.</param>
    public void ShowResults(GameResultEnum gameResult, GameResultEnum ctfGameResult)
    {
        DeactivateMainBaseProgressbar();
        DeactivateSecondaryProgressbar();
        HideBanners();
        OtmLayer?.IsOn = false; // the names over the vehicles would overlap the result
        var voice = AudioController.Instance;
        var isByAim = gameResult == ctfGameResult;
        var isByFlag = isByAim && CtfManager.Instance is { Flags.IsEmpty: false };
        switch (gameResult)
        {
            case GameResultEnum.Victory:
                ShowResult(victory, victoryFlag, victoryTanks, isByAim);
                if (isByFlag) After(ResultVoiceDelay, () => voice?.PlayVictoryWithFlag());
                else voice?.PlayVictory();
                break;
            case GameResultEnum.Defeat:
                ShowResult(defeat, defeatFlag, defeatTanks, isByAim);
                if (isByFlag) After(ResultVoiceDelay, () => voice?.PlayDefeatWithFlag());
                else voice?.PlayDefeat();
                break;
            case GameResultEnum.Draw:
                draw?.IsOn = true;
                break;
        }
    }

    public void ShowFriendlyFlagStolen() => ShowFor(ctfFriendlyFlagStolen, SecondsOfFlagBanner);
    public void ShowEnemyFlagStolen() => ShowFor(ctfEnemyFlagStolen, SecondsOfFlagBanner);
    public void ShowDeliverTheFlag() => ShowFor(ctfDeliverTheFlag, SecondsOfFlagBanner);
    public void ShowFriendlyFlagReturned() => ShowFor(ctfFriendlyFlagReturned, SecondsOfFlagBanner);
    public void ShowNoFriendsFlag() => ShowFor(friendlyFlagMissing, SecondsOfFlagBanner);

    public void SetMyMainBaseProgress(float value) => MainBaseProgressbar?.SetMyProgressbar(value);
    public void SetEnemyMainBaseProgress(float value) => MainBaseProgressbar?.SetEnemyProgressbar(value);
    public void SetMySecondarynBaseProgress(float value) => SecondaryBaseProgressbar?.SetMyProgressbar(value);
    public void SetEnemySecondaryBaseProgress(float value) => SecondaryBaseProgressbar?.SetEnemyProgressbar(value);
    public void ActivateMainBaseProgressbar() => MainBaseProgressbar?.ActivateProgressbar();
    public void DeactivateMainBaseProgressbar() => MainBaseProgressbar?.DeactivateProgressbar();
    public void ActivateSecondaryProgressbar() => SecondaryBaseProgressbar?.ActivateProgressbar();
    public void DeactivateSecondaryProgressbar() => SecondaryBaseProgressbar?.DeactivateProgressbar();

    public void ActivateMyBaseAnimation() => UpdateBothBars(static bar => bar.SetWarrningAsMyBaseCaptured());
    public void DeactivateMyBaseAnimation() => UpdateBothBars(static bar => bar.DeactivateWarrningMyBaseCaptured());
    public void ActivateEnemyBaseAnimation() => UpdateBothBars(static bar => bar.SetWarrningAsEnemyBaseCaptured());
    public void DeactivateEnemyBaseAnimation() => UpdateBothBars(static bar => bar.DeactivateWarrningEnemyBaseCapture());

    private void UpdateBothBars(Action<BaseProgressbar> what)
    {
        if (MainBaseProgressbar != null) what(MainBaseProgressbar);
        if (SecondaryBaseProgressbar != null) what(SecondaryBaseProgressbar);
    }

    private static void ShowResult(Node? banner, Node? byAim, Node? byTanks, bool isByAim)
    {
        byAim?.IsOn = isByAim;
        byTanks?.IsOn = !isByAim;
        banner?.IsOn = true;
    }

    private void HideBanners()
    {
        Node?[] banners =
        [
            start, draw, victory, defeat, friendlyFlagMissing,
            ctfFriendlyFlagReturned, ctfFriendlyFlagStolen, ctfEnemyFlagStolen, ctfDeliverTheFlag,
        ];
        foreach (var banner in banners) banner?.IsOn = false;
    }

    private void ShowFor(Node? banner, float seconds)
    {
        if (banner == null) return;
        banner.IsOn = true;
        After(seconds, () => banner.IsOn = false);
    }
}
