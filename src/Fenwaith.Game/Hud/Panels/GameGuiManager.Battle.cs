namespace Fenwaith.Game;

// The state of the battle on the HUD: waiting for players, countdown, remaining time, score and hits.
public sealed partial class GameGuiManager
{
    private const float WaitingBarSeconds = 20, WaitingBarInterval = 0.5f, HitFlashSeconds = 0.333f;

    private readonly BriefFlash _hitFlash = new(HitFlashSeconds);
    private readonly FrameRateSwitch _frameRateSwitch = new();
    private int lastTimeElapsedSet;

    public Label? debugFpsLabel { get; init; }
    public Label? timeLeft { get; init; }

    /// <summary>The caption of the score. The numbers have their own labels.</summary>
    public Label? score { get; init; }

    /// <summary>
    /// Labels for the number of living vehicles in the player's team. There is one for each possible number, and only the current one is
    /// shown.
    /// </summary>
    public IReadOnlyList<Label> MyTeamScores { get; init; } = [];

    /// <summary>
    /// Labels for the number of living enemies. There is one for each possible number, and only the current one is shown.
    /// </summary>
    public IReadOnlyList<Label> RivalsScores { get; init; } = [];
    public TeamIconsController? teamIconsCtrl { get; init; }
    public Node? flash { get; init; }

    public Node? WaitingForPlayers { get; init; }
    public Label? waitingForPlayersText { get; init; }
    public Label? waitingForStartText { get; init; }
    public RoundedPanel? waitingForPlayersBar { get; init; }
    public PanelTeamListuUI? panelTeamList { get; init; }

    /// <summary>
    /// Whether to skip the announcement that an enemy was destroyed. After the last enemy, it would drown out the announcement of the
    /// victory.
    /// </summary>
    public static bool IsMuteVoiceEnemyDestroy => GameManager.Instance?.GetEnemyLiveTank() is not { Count: > 0 };

    public void ShowWaitingForPlayers()
    {
        WaitingForPlayers?.IsOn = true;
        if (waitingForPlayersBar == null) return;
        waitingForPlayersBar.FillFraction = 0;
        Begin(FillWaitingBar(waitingForPlayersBar));
    }

    public void HideWaitingForPlayers() => WaitingForPlayers?.IsOn = false;
    public void DeactivateWaitingForPlayersBar() => waitingForPlayersBar?.Node.Parent?.IsOn = false;

    private IEnumerator<Wait> FillWaitingBar(RoundedPanel bar)
    {
        var startTime = Clock.Now;
        while (bar.FillFraction < 1)
        {
            yield return Wait.ForSeconds(WaitingBarInterval);
            if (!bar.Node.IsLive) yield break;
            bar.FillFraction = (float)(Clock.Now - startTime) / WaitingBarSeconds;
        }
    }

    public void ShowPanelTeamList()
    {
        panelTeamList?.InitTeamList();
        panelTeamList?.Node.IsOn = true;
    }

    public void HidePanelTeamList() => panelTeamList?.Node.IsOn = false;

    /// <summary>Shows the seconds until the battle starts. Called every frame.</summary>
    public void UpdateStartCountDown(float seconds)
    {
        DeactivateWaitingForPlayersBar();
        waitingForPlayersText?.Node.IsOn = false;
        if (waitingForStartText == null) return;
        waitingForStartText.Node.IsOn = true;
        waitingForStartText.Text = StringCache.Instance.FormatCountdown(seconds);
    }

    public void ShowStartFewSecs(float secondsToHide)
    {
        ShowBriefly(start, secondsToHide);
        GameAudioManager.Instance.PlayAudioBattleStartVoiceRandom();
    }

    /// <summary>Shows how many vehicles each team has left.</summary>
    public void UpdateScore(int myteamAlive, int enemiesAlive)
    {
        ShowNumber(MyTeamScores, myteamAlive);
        ShowNumber(RivalsScores, enemiesAlive);
        teamIconsCtrl?.SetIcons(myteamAlive, enemiesAlive);
    }

    /// <summary>Hides the score, which isn't needed in the tutorial.</summary>
    public void DeActivateScore()
    {
        foreach (var label in MyTeamScores.Concat(RivalsScores)) label.Node.IsOn = false;
        score?.Node.IsOn = false;
        teamIconsCtrl?.Node.IsOn = false;
    }

    public void DeActivateTimeLeft() => timeLeft?.Node.IsOn = false;

    /// <summary>Flashes the screen, because the player's vehicle was hit or is burning.</summary>
    public void ShowHitFlash()
    {
        if (flash == null || MenuAiManager.IsActiveAI || myTankCtrl is { IsAI: true }) return;
        _hitFlash.Play(flash);
    }

    /// <summary>Shows or hides the frame rate when the player has clicked on the score twice in quick succession.</summary>
    public void OnDoubleClickOnScore()
    {
        _frameRateSwitch.OnClick();
        debugFpsLabel?.Node.IsOn = _frameRateSwitch.IsOn;
    }

    private void UpdateTimeLeft(float elapsed)
    {
        if ((int)elapsed == lastTimeElapsedSet) return;
        lastTimeElapsedSet = (int)elapsed;
        var remaining = Math.Clamp(GameConfig.GameDurationInSeconds - elapsed, 0, GameConfig.GameDurationInSeconds);
        timeLeft?.Text = DateTimeFormatter.ConvertTimeToMMSS(remaining);
    }

    private static void ShowNumber(IReadOnlyList<Label> labels, int number)
    {
        var text = StringCache.Instance.GetInt(number);
        foreach (var label in labels) label.Node.IsOn = label.Text == text;
    }
}
