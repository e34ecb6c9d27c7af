using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class AimHelpTests
{
    [Theory]
    [InlineData(0, 8, false, false)]  // off
    [InlineData(1, 8, false, true)]   // height only
    [InlineData(2, 8, true, true)]    // all
    [InlineData(1, 25, false, false)] // too far beside the sight
    [InlineData(2, 25, false, false)]
    public void Turns_the_camera_to_an_enemy_near_the_sight(int help, float degreesBeside, bool turnsAside, bool turnsUp)
    {
        using var field = new Battlefield(hasView: true);
        UserSettings.Instance.AutomaticGunSight = help;
        var own = field.Bring(Tanks.Mosquito);
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degreesBeside));
        var enemy = field.Bring(Tanks.Bertha, 500 + sine * 80, 150 + cosine * 80, isMine: false, isTeamA: false);
        var view = field.View;
        view.Node.LocalAngles = new(4, 0, 0); // the view begins a little too low
        field.Begin(own, enemy);
        field.Watch(own);
        field.Advance(3);
        var (wanted, now) = (enemy.TargetLockPoint!.Position - view.Node.Position, view.Node.Forward);
        var beside = Turns.Degrees(wanted with { Y = 0 }, now with { Y = 0 });
        var above = MathF.Abs(MathUtils.ClampAngleWithin180(Turns.ToAngles(Turns.Looking(wanted, Vector3.UnitY)).X - view.Node.Angles.X));
        Assert.Equal(turnsAside, beside < 1);
        Assert.Equal(turnsUp, above < 0.5f);
        Assert.Equal(turnsUp, view.IsAutoAim);
    }

    [Fact]
    public void What_the_sight_rests_on_has_a_line_around_it_until_it_leaves()
    {
        using var field = new Battlefield(hasView: true);
        var (own, friend, enemy) = (field.Bring(Tanks.Mosquito), field.Bring(Tanks.Reaper, 470, 200, isMine: false), field.Bring(Tanks.Bertha, 530, 200, isMine: false, isTeamA: false));
        var view = field.View;
        field.Begin(own, friend, enemy);
        field.Watch(own);
        foreach (var (seen, other, material) in new[] { (friend, enemy, "Materials/TankFriendOutlined"), (enemy, friend, "Materials/TankEnemyOutlined") })
        {
            Look(seen.TargetLockPoint!.Position);
            Assert.Equal([Library.Find<Material>(material)!], Lines(seen));
            Assert.Empty(Lines(other));
            Assert.Equal((true, false, seen), (seen.IsTankOutlined(), other.IsTankOutlined(), view.TankToHealtProgressbar));
        }
        Look(own.Node.Position + new Vector3(0, 60, 60)); // the sky
        Assert.Empty(Lines(enemy));
        Assert.Null(view.TankToHealtProgressbar);

        void Look(Vector3 point)
        {
            view.ActivateSniperCamera(point);
            field.Advance(2);
        }

        static IEnumerable<Material> Lines(VehicleController vehicle) => vehicle.lod0_tank!.Get<Model>()!.Materials.Where(static material => material.Kind == MaterialKind.Outline);
    }
}
