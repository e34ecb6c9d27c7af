namespace Fenwaith.Game;

/// <summary>
/// A mine. When a vehicle drives onto it or a shell hits it, it beeps for a moment and explodes. The client that simulates the vehicle, or
/// fired the shell, reports this to the others. Each client applies the damage to its own player's vehicle only.
/// </summary>
public sealed class MineController : Component
{
    private readonly List<VehicleController> vehicles_in_mine = [];
    private TankNetwork? detected_vehicle;
    private bool detected;

    /// <summary>Whether the mine is beeping or has exploded.</summary>
    internal bool IsTriggered => detected;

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
        if (!VehicleController.IsAffectedByHazards(other)) return;
        if (other.Node.GetAbove<VehicleController>() is not { } vehicle) return;
        if (!vehicles_in_mine.Contains(vehicle)) vehicles_in_mine.Add(vehicle);
        if (!IsSimulatedHere(vehicle)) return;
        if (!detected) detected_vehicle = vehicle.tankNetwork;
        DetectMine();
    }

    public override void OnVolumeLeft(Collider other)
    {
        if (!VehicleController.IsAffectedByHazards(other)) return;
        if (other.Node.GetAbove<VehicleController>() is { } vehicle) vehicles_in_mine.Remove(vehicle);
    }

    /// <summary>Triggers the mine, because a vehicle touches it or another client has reported this.</summary>
    public void DetectMine()
    {
        if (detected) return;
        detected = true;
        if (MineList.Instance?.GetMyIndex(Node) is not (>= 0 and var index)) return;
        if (detected_vehicle.OrNull() is { } vehicle) MineList.ReportTriggered(index, vehicle);
        Begin(Explosion());
    }

    /// <param name="detected_shell">The vehicle that fired the shell.</param>
    public void DetectMine(TankNetwork? detected_shell)
    {
        if (detected || detected_shell == null || !IsSimulatedHere(detected_shell.Node.Get<VehicleController>())) return;
        detected = true;
        if (MineList.Instance?.GetMyIndex(Node) is >= 0 and var index) MineList.ReportTriggered(index, detected_shell);
        Begin(Explosion());
    }

    /// <summary>
    /// Whether this client simulates the vehicle. A remote vehicle and its shells may touch a mine here that they missed on the owner's
    /// client.
    /// </summary>
    private static bool IsSimulatedHere(VehicleController? vehicle) => GameNetwork.IsOfflineGame || vehicle is { IsLocal: true };

    private IEnumerator<Wait> Explosion()
    {
        MineDetection?.Play();
        yield return Wait.ForSeconds(mine_explosion_delay);
        damage_vehicles();
        if (ExplosionTemplate is { } template)
        {
            var explosion = template.Instantiate(Node.Position + new Vector3(0, y_offset, 0), Quaternion.Identity);
            explosion.Destroy(TemplateUtils.GetParticleDuration(template.Sample));
        }
        Node.Destroy();
    }

    private void damage_vehicles()
    {
        foreach (var vehicle in vehicles_in_mine.ToArray()) // a copy, because a destroyed vehicle is removed from the list
        {
            var percent = Dice.NextFloat(MinDamageInPercents, MaxDamageInPercents);
            if (vehicle.IsGone || !vehicle.isMine || vehicle.EnergyShield.IsRaised) continue;
            GameManager.Instance?.Damage.HitByHazard(vehicle, (int)(vehicle.MaxHP * (percent / 100)), DamageKind.Mine);
        }
    }
}
