namespace Fenwaith.Game;

// Hit points, and how hits and dangerous areas reduce them.
public partial class VehicleController
{
    private const float CriticalHealthFraction = 0.3f, LowHealthFraction = 0.6f, MinForceFieldHealth = 0.4f, SecondsBetweenHitWarnings = 2;

    /// <summary>
    /// Shortest time between two flashes of the force field, in seconds. More than three flashes per second can trigger seizures, and hits
    /// cause flashes of their own.
    /// </summary>
    private const double SecondsBetweenFlashes = 0.5;

    private int _maxHP, _currentHP;
    private double _lastFlashTime = double.NegativeInfinity;
    private bool isPlayWereHitReady = true;

    /// <summary>Full hit points from the vehicle's template, until the vehicle's settings replace them.</summary>
    public int HP { get; set; } = 190;

    /// <summary>Smoke of a badly damaged vehicle.</summary>
    public Node? criticalHP_Emmiter { get; set; }

    /// <summary>Force field effect that flashes when the vehicle is hit.</summary>
    public Node? forceField { get; set; }
    public float ForceFieldOnscreenTime { get; set; } = 0.3f;

    /// <summary>Applies the damage of the dangerous area that the vehicle is in. Null outside such areas.</summary>
    public DamagedVehicle? MyVehiclesDataInDamagedCollider { get; set; }

    /// <summary>
    /// Whether the announcer has warned that at most 60 % of the hit points are left. This warning comes once per battle.
    /// </summary>
    public bool IsHpLow { get; private set; }

    /// <summary>
    /// Whether the announcer has warned that at most 30 % of the hit points are left. This warning comes once per battle.
    /// </summary>
    public bool IsHpCritical { get; private set; }

    public bool IsDestroyed => _currentHP < 1;
    public int CurrentHP { get => _currentHP; set => SetCurretHP(value); }

    /// <summary>Maximum hit points. Setting them also refills the current hit points.</summary>
    public int MaxHP
    {
        get => _maxHP;
        set
        {
            _maxHP = value;
            SetCurretHP(value);
        }
    }

    private float HealthFraction => _maxHP > 0 ? (float)_currentHP / _maxHP : 0;

    public void SetCurretHP(int hitPoints)
    {
        _currentHP = Math.Clamp(hitPoints, 0, Math.Max(_maxHP, 0));
        var isDamaged = _currentHP > 0 && _currentHP < _maxHP;
        if (isMine && !PlayHealthWarning() && isSetupReady && isDamaged && isPlayWereHitReady)
        {
            AudioController.Instance?.PlayWeAreHitLoaded();
            isPlayWereHitReady = false;
            RunAfter(SecondsBetweenHitWarnings, () => isPlayWereHitReady = true);
        }
        ShowSmokeBelow(CriticalHealthFraction);
    }

    /// <summary>Subtracts the damage of fire, magma or a mine.</summary>
    public void SetCurretHPFromDamageCollider(int damage)
    {
        _currentHP = Math.Clamp(_currentHP - damage, 0, Math.Max(_maxHP, 0));
        if (isMine) PlayHealthWarning();
        ShowSmokeBelow(LowHealthFraction);
    }

    public void ActivateForceField()
    {
        if (!Node.IsOn || forceField == null || HealthFraction <= MinForceFieldHealth) return;
        if (Clock.Now < _lastFlashTime + SecondsBetweenFlashes) return;
        _lastFlashTime = Clock.Now;
        SceneNodeUtils.Activate(forceField);
        RunAfter(ForceFieldOnscreenTime, () => SceneNodeUtils.DeActivate(forceField));
    }

    public void DoActionInDamagedCollider()
    {
        if (!IsDestroyed && IsMyVehicle) MyVehiclesDataInDamagedCollider?.GenerateDamage();
    }

    /// <returns>True if the hit points have just become low or critical, even if the announcer stays silent.</returns>
    private bool PlayHealthWarning()
    {
        var isCritical = HealthFraction <= CriticalHealthFraction;
        if (IsDestroyed || HealthFraction > LowHealthFraction || (isCritical ? IsHpCritical : IsHpLow)) return false;
        IsHpCritical |= isCritical;
        IsHpLow = true; // don't play the milder warning after the more serious one
        if (!isSetupReady) return true; // after a reconnect, the player has already heard the warning
        if (isCritical) AudioController.Instance?.PlayhpLeft30();
        else AudioController.Instance?.PlayhpLeft50();
        return true;
    }

    private void ShowSmokeBelow(float healthFraction)
    {
        if (criticalHP_Emmiter != null) criticalHP_Emmiter.IsOn = _currentHP > 0 && HealthFraction <= healthFraction;
    }
}
