namespace Fenwaith.Game;

// Hit points, and what hits and dangerous areas do to them.
public partial class VehicleController
{
    private readonly HitPoints _hitPoints = new();
    private readonly DamageAnnouncer _damageAnnouncer;
    private readonly ForceFieldFlash _forceFieldFlash;

    /// <summary>Full hit points from the vehicle's template, until the vehicle's settings replace them.</summary>
    public int HP { get; set; } = 190;

    /// <summary>Smoke of a badly damaged vehicle.</summary>
    public Node? criticalHP_Emmiter { get; set; }

    /// <summary>Force field effect that flashes when the vehicle is hit.</summary>
    public Node? forceField { get => _forceFieldFlash.Effect; set => _forceFieldFlash.Effect = value; }
    public float ForceFieldOnscreenTime { get => _forceFieldFlash.FlashSeconds; set => _forceFieldFlash.FlashSeconds = value; }

    /// <summary>Applies the damage of the dangerous area that the vehicle is in. Null outside such areas.</summary>
    public DamagedVehicle? MyVehiclesDataInDamagedCollider { get; set; }

    /// <inheritdoc cref="DamageAnnouncer.HasWarnedOfLowHealth"/>
    public bool IsHpLow => _damageAnnouncer.HasWarnedOfLowHealth;

    /// <inheritdoc cref="DamageAnnouncer.HasWarnedOfCriticalHealth"/>
    public bool IsHpCritical => _damageAnnouncer.HasWarnedOfCriticalHealth;

    public bool IsDestroyed => _hitPoints.AreUsedUp;
    public int CurrentHP { get => _hitPoints.Current; set => SetCurretHP(value); }

    /// <summary>Maximum hit points. Setting them also refills the current hit points.</summary>
    public int MaxHP
    {
        get => _hitPoints.Maximum;
        set
        {
            _hitPoints.Maximum = value;
            SetCurretHP(value);
        }
    }

    /// <summary>Sets the hit points that a hit has left, and shows the player how serious it was.</summary>
    public void SetCurretHP(int hitPoints)
    {
        _hitPoints.Set(hitPoints);
        if (isMine) _damageAnnouncer.AnnounceHit(isSilent: !isSetupReady);
        criticalHP_Emmiter?.IsOn = _hitPoints.AreCritical;
    }

    /// <summary>Subtracts the damage of fire, magma or a mine. After it, a vehicle smokes earlier than after a hit.</summary>
    public void SetCurretHPFromDamageCollider(int damage)
    {
        _hitPoints.Set(_hitPoints.Current - damage);
        if (isMine) _damageAnnouncer.AnnounceHealth(isSilent: !isSetupReady);
        criticalHP_Emmiter?.IsOn = _hitPoints.AreLow;
    }

    public void ActivateForceField() => _forceFieldFlash.Play();

    public void DoActionInDamagedCollider()
    {
        if (!IsDestroyed && IsMyVehicle) MyVehiclesDataInDamagedCollider?.GenerateDamage();
    }
}
