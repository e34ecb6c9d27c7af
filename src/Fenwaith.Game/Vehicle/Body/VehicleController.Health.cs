namespace Fenwaith.Game;

// Hit points, and what a hit or a dangerous place does to them.
public partial class VehicleController
{
    private const float CriticalShare = 0.3f, LowShare = 0.6f, ForceFieldShare = 0.4f, SecondsBetweenHitCues = 2;

    /// <summary>More than three flashes a second close by can bring on seizures, and what strikes the vehicle flashes, too.</summary>
    private const double SecondsBetweenFlashes = 0.5;

    private int _maxHP, _currentHP;
    private double _flashedAt = double.NegativeInfinity;
    private bool isPlayWereHitReady = true;

    /// <summary>Of the template; the settings replace it.</summary>
    public int HP { get; set; } = 190;

    /// <summary>Smoke of a badly damaged vehicle.</summary>
    public Node? criticalHP_Emmiter { get; set; }

    /// <summary>Flashes when the vehicle is hit.</summary>
    public Node? forceField { get; set; }
    public float ForceFieldOnscreenTime { get; set; } = 0.3f;

    /// <summary>Set while the vehicle stands in a dangerous place.</summary>
    public DamagedVehicle? MyVehiclesDataInDamagedCollider { get; set; }

    /// <summary>The announcer's cues for 60 % and 30 % come once in a battle.</summary>
    public bool IsHpLow { get; private set; }
    public bool IsHpCritical { get; private set; }

    public bool IsDestroyed => _currentHP < 1;
    public int CurrentHP { get => _currentHP; set => SetCurretHP(value); }

    /// <summary>Writing it fills the hit points up.</summary>
    public int MaxHP
    {
        get => _maxHP;
        set
        {
            _maxHP = value;
            SetCurretHP(value);
        }
    }

    private float Health => _maxHP > 0 ? (float)_currentHP / _maxHP : 0;

    public void SetCurretHP(int hp)
    {
        _currentHP = Math.Clamp(hp, 0, Math.Max(_maxHP, 0));
        var isHurt = _currentHP > 0 && _currentHP < _maxHP;
        if (isMine && !PlayHealthCue() && isSetupReady && isHurt && isPlayWereHitReady)
        {
            AudioController.Instance?.PlayWeAreHitLoaded();
            isPlayWereHitReady = false;
            After(SecondsBetweenHitCues, () => isPlayWereHitReady = true);
        }
        ShowSmoke(CriticalShare);
    }

    /// <summary>Harm by fire, magma or a mine.</summary>
    public void SetCurretHPFromDamageCollider(int hp)
    {
        _currentHP = Math.Clamp(_currentHP - hp, 0, Math.Max(_maxHP, 0));
        if (isMine) PlayHealthCue();
        ShowSmoke(LowShare);
    }

    public void ActivateForceField()
    {
        if (!Node.IsOn || forceField == null || Health <= ForceFieldShare) return;
        if (Clock.Now < _flashedAt + SecondsBetweenFlashes) return;
        _flashedAt = Clock.Now;
        SceneNodeUtils.Activate(forceField);
        After(ForceFieldOnscreenTime, () => SceneNodeUtils.DeActivate(forceField));
    }

    public void DoActionInDamagedCollider()
    {
        if (!IsDestroyed && IsMyVehicle) MyVehiclesDataInDamagedCollider?.GenerateDamage();
    }

    /// <returns>Whether a cue was due.</returns>
    private bool PlayHealthCue()
    {
        var isCritical = Health <= CriticalShare;
        if (IsDestroyed || Health > LowShare || (isCritical ? IsHpCritical : IsHpLow)) return false;
        IsHpCritical |= isCritical;
        IsHpLow = true; // the milder cue would come after the grave one
        if (!isSetupReady) return true; // back from a lost connection: the player knows it
        if (isCritical) AudioController.Instance?.PlayhpLeft30();
        else AudioController.Instance?.PlayhpLeft50();
        return true;
    }

    private void ShowSmoke(float share)
    {
        if (criticalHP_Emmiter != null) criticalHP_Emmiter.IsOn = _currentHP > 0 && Health <= share;
    }
}
