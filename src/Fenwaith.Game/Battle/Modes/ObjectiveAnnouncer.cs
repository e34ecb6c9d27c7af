namespace Fenwaith.Game;

/// <summary>Tells the player, on the HUD and with sounds, what happens to the flags and bases.</summary>
internal sealed class ObjectiveAnnouncer(GameManager? battle, GameGuiManager? gui, AudioController? audio)
{
    private readonly FlagMessages? _messages = gui?.FlagMessages;

    public void Subscribe(FlagRules flagRules, BaseRules baseRules)
    {
        flagRules.TheftStarted += OnTheftStarted;
        flagRules.Moved += OnFlagMoved;
        flagRules.DeliveryBlocked += () => _messages?.ShowBriefly(_messages.OwnFlagMissing);
        baseRules.AttackChanged += OnAttackChanged;
        baseRules.ProgressChanged += () => ShowBases(baseRules);
    }

    private void OnTheftStarted(CtfFlag flag)
    {
        if (!flag.IsEnemy) audio?.Play(Announcement.OurBaseStolenStart);
    }

    private void OnFlagMoved(CtfFlag flag)
    {
        // The room also reports the flags when the player joins or reconnects.
        if (battle is not { Phase: { IsFighting: true, IsReconnecting: false } }) return;
        if (flag.IsAtHome)
        {
            if (!flag.IsEnemy) _messages?.ShowBriefly(_messages.OwnFlagReturned);
            audio?.Play(Announcement.FlagReturned);
            return;
        }
        if (flag.Carrier is { IsMine: true }) _messages?.ShowBriefly(_messages.BringFlagHome);
        else if (flag.WasAtHome)
            _messages?.ShowBriefly(flag.IsEnemy ? _messages.EnemyFlagTaken : _messages.OwnFlagTaken);
        if (!flag.WasAtHome) audio?.Play(Announcement.MoveFlagFromVehicleToVehicle);
        else audio?.Play(flag.IsEnemy ? Announcement.EnemyFlagStolen : Announcement.FriendlyFlagStolen);
    }

    private void OnAttackChanged(CtbBase teamBase)
    {
        gui?.BaseProgressBars.ShowAttack(teamBase.IsEnemy, teamBase.IsUnderAttack);
        if (teamBase.IsUnderAttack)
            audio?.Play(teamBase.IsEnemy ? Announcement.EnemyBaseStolenStart : Announcement.OurBaseStolenStart);
    }

    /// <summary>Shows the progress in both bases, in a large bar for a player who is capturing one.</summary>
    private void ShowBases(BaseRules baseRules)
    {
        if (battle == null || gui == null) return;
        var progressBars = gui.BaseProgressBars;
        var isAnyUnderAttack = false;
        foreach (var teamBase in baseRules.Bases)
        {
            isAnyUnderAttack |= teamBase.IsUnderAttack;
            progressBars.ShowProgress(teamBase.IsEnemy, teamBase.RemainingFraction);
        }
        var isCapturing = battle.Vehicles.Own is { } ownVehicle && baseRules.IsCapturing(ownVehicle);
        progressBars.Large.IsVisible = isCapturing;
        progressBars.Small.IsVisible = isAnyUnderAttack && !isCapturing;
    }

    /// <summary>Plays the sound for a captured flag. A captured base has none.</summary>
    public void AnnounceFlagVictory(bool isOwnVictory) =>
        audio?.Play(isOwnVictory ? Announcement.EnemyFlagCaptured : Announcement.FriendFlagCaptured);
}
