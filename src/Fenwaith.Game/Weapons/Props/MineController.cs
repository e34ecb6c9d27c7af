namespace Fenwaith.Game;

/// <summary>
/// A mine. When a vehicle drives onto it or a shell hits it, it beeps for a moment and explodes. The client that simulates the vehicle, or
/// fired the shell, reports this to the others. Each client applies the damage to its own player's vehicle only.
/// </summary>
public sealed partial class MineController : Component
{
    private readonly List<VehicleController> _touchingVehicles = [];

    internal bool IsTriggered { get; private set; } // whether the mine is beeping or has exploded

    // Damage in percent of the vehicle's hit points
    public float MinDamageInPercents { get; set; } = 10;
    public float MaxDamageInPercents { get; set; } = 30;

    /// <summary>Animations of an armed mine. They start after a random delay, so that the mines of a map don't move in step.</summary>
    public IReadOnlyList<Animator> Animations { get; set; } = [];
    public float MinAnimationDelay { get; set; }
    public float MaxAnimationDelay { get; set; } = 2;
    public Speaker? WarningSound { get; set; }
    public float SecondsToExplosion { get; set; } = 1;
    public Template? ExplosionTemplate { get; set; }
    public float ExplosionHeight { get; set; } = 9.5f; // height of the explosion above the mine, in metres

    public override void OnStarted() => RunAfter(Dice.NextFloat(MinAnimationDelay, MaxAnimationDelay), () =>
    {
        foreach (var animation in Animations) animation.Play();
    });

    public override void OnVolumeEntered(Collider other)
    {
        if (FindVehicle(other) is not { } vehicle) return;
        if (!_touchingVehicles.Contains(vehicle)) _touchingVehicles.Add(vehicle);
        if (IsSimulatedHere(vehicle)) Trigger(vehicle.Network);
    }

    public override void OnVolumeLeft(Collider other)
    {
        if (FindVehicle(other) is { } vehicle) _touchingVehicles.Remove(vehicle);
    }

    /// <summary>Triggers the mine, unless another client simulates the vehicle that has fired the shell.</summary>
    public void OnShellHit(VehicleController? shooter)
    {
        if (shooter is { Network: { } network } && IsSimulatedHere(shooter)) Trigger(network);
    }

    /// <summary>Finds the vehicle of a collider. Only one collider of each vehicle touches mines.</summary>
    private static VehicleController? FindVehicle(Collider collider) =>
        VehicleNodeNames.IsAffectedByHazards(collider) ? collider.Node.GetAbove<VehicleController>() : null;

    /// <summary>Only these vehicles set off mines. A remote one, or its shells, may have missed the mine on its owner's client.</summary>
    private static bool IsSimulatedHere(VehicleController vehicle) => GameNetwork.IsOfflineGame || vehicle.IsLocal;

    /// <summary>Lets the mine beep and then explode. A mine that is already triggered ignores this.</summary>
    /// <param name="reporter">Tells the other clients which vehicle of this client set off the mine. Null if another client did so.</param>
    public void Trigger(TankNetwork? reporter = null)
    {
        if (IsTriggered) return;
        IsTriggered = true;
        if (reporter.OrNull() is { } network) MineList.Instance?.ReportTriggered(this, network);
        Begin(BeepAndExplode());
    }

    private IEnumerator<Wait> BeepAndExplode()
    {
        WarningSound?.Play();
        yield return Wait.ForSeconds(SecondsToExplosion);

        DamageVehicles();
        if (ExplosionTemplate is { } template)
        {
            var explosion = template.Instantiate(Node.Position + new Vector3(0, ExplosionHeight, 0), Quaternion.Identity);
            explosion.Destroy(TemplateUtils.GetParticleDuration(template.Sample));
        }
        Node.Destroy();
    }

    private void DamageVehicles()
    {
        // A copy, because a destroyed vehicle is removed from the list.
        foreach (var vehicle in _touchingVehicles.ToArray())
        {
            var damagedFraction = Dice.NextFloat(MinDamageInPercents, MaxDamageInPercents) / 100; // of the hit points
            if (vehicle.IsGone || !vehicle.IsMine || vehicle.EnergyShield.IsRaised) continue;
            var damage = (int)(vehicle.Health.Maximum * damagedFraction);
            GameManager.Instance?.Damage.HitByHazard(vehicle, damage, DamageKind.Mine);
        }
    }
}
