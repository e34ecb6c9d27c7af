namespace Fenwaith.Game;

/// <summary>
/// A mine. When a vehicle drives onto it or a shell hits it, it beeps for a moment and explodes. The client that simulates the vehicle, or
/// fired the shell, reports this to the others. Each client applies the damage to its own player's vehicle only.
/// </summary>
public sealed class MineController : Component
{
    /// <summary>The vehicles on the mine. Mines react to only one collider of each vehicle.</summary>
    private readonly List<VehicleController> _touchingVehicles = [];

    /// <summary>Whether the mine is beeping or has exploded.</summary>
    internal bool IsTriggered { get; private set; }

    public float MinDamageInPercents { get; set; } = 10;
    public float MaxDamageInPercents { get; set; } = 30;

    /// <summary>Animations of an armed mine.</summary>
    public IReadOnlyList<Animator> Animations { get; set; } = [];

    /// <summary>Shortest delay before the animations start, in seconds.</summary>
    public float min_delay { get; set; }

    /// <summary>Longest delay before the animations start, in seconds.</summary>
    public float max_delay { get; set; } = 2;

    /// <summary>Sound that warns of the explosion.</summary>
    public Speaker? MineDetection { get; set; }
    public Template? ExplosionTemplate { get; set; }
    public float mine_explosion_delay { get; set; } = 1;

    /// <summary>Height of the explosion above the mine, in metres.</summary>
    public float y_offset { get; set; } = 9.5f;

    public override void OnStarted() => RunAfter(Dice.NextFloat(min_delay, max_delay), () =>
    {
        foreach (var animation in Animations) animation.Play();
    });

    public override void OnVolumeEntered(Collider other)
    {
        if (FindVehicle(other) is not { } vehicle) return;
        if (!_touchingVehicles.Contains(vehicle)) _touchingVehicles.Add(vehicle);
        if (IsSimulatedHere(vehicle)) DetectMine(vehicle.tankNetwork);
    }

    public override void OnVolumeLeft(Collider other)
    {
        if (FindVehicle(other) is { } vehicle) _touchingVehicles.Remove(vehicle);
    }

    private static VehicleController? FindVehicle(Collider collider) =>
        VehicleController.IsAffectedByHazards(collider) ? collider.Node.GetAbove<VehicleController>() : null;

    /// <summary>Triggers the mine.</summary>
    /// <param name="reporter">The vehicle of this client that has set off the mine. Null if another client has reported it.</param>
    public void DetectMine(TankNetwork? reporter = null)
    {
        if (IsTriggered) return;
        IsTriggered = true;
        if (reporter.OrNull() is { } vehicle) MineList.Instance?.ReportTriggered(Node, vehicle);
        Begin(Explosion());
    }

    /// <summary>Triggers the mine, unless another client simulates the vehicle that has fired the shell.</summary>
    public void OnShellHit(VehicleController? shooter)
    {
        if (shooter is { tankNetwork: { } network } && IsSimulatedHere(shooter)) DetectMine(network);
    }

    /// <summary>
    /// Whether this client simulates the vehicle. A remote vehicle and its shells may touch a mine here that they missed on the owner's
    /// client.
    /// </summary>
    private static bool IsSimulatedHere(VehicleController vehicle) => GameNetwork.IsOfflineGame || vehicle.IsLocal;

    private IEnumerator<Wait> Explosion()
    {
        MineDetection?.Play();
        yield return Wait.ForSeconds(mine_explosion_delay);
        DamageVehicles();
        if (ExplosionTemplate is { } template)
        {
            var explosion = template.Instantiate(Node.Position + new Vector3(0, y_offset, 0), Quaternion.Identity);
            explosion.Destroy(TemplateUtils.GetParticleDuration(template.Sample));
        }
        Node.Destroy();
    }

    private void DamageVehicles()
    {
        foreach (var vehicle in _touchingVehicles.ToArray()) // a copy, because a destroyed vehicle is removed from the list
        {
            var percent = Dice.NextFloat(MinDamageInPercents, MaxDamageInPercents);
            if (vehicle.IsGone || !vehicle.isMine || vehicle.EnergyShield.IsRaised) continue;
            GameManager.Instance?.Damage.HitByHazard(vehicle, (int)(vehicle.MaxHP * (percent / 100)), DamageKind.Mine);
        }
    }
}
