using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HitPointBarTests
{
    [Fact]
    public void Health_bar_briefly_shows_damage_seen_by_the_player()
    {
        using var battlefield = new Battlefield();
        var (firstVehicle, secondVehicle) = (battlefield.AddVehicle(Tanks.Mosquito), battlefield.AddVehicle(Tanks.Mosquito, x: 520));
        firstVehicle.MaxHP = secondVehicle.MaxHP = 100;
        var bar = new HitPointBar { Left = new(), LostHitPoints = new() };
        Scenes.Root.Add(new Node("Bar") { bar });

        AssertBarShows(firstVehicle, hitPoints: 80, lostHitPoints: 0);
        AssertBarShows(firstVehicle, hitPoints: 50, lostHitPoints: 30);
        AssertBarShows(firstVehicle, hitPoints: 50, lostHitPoints: 0, seconds: 1.2);
        AssertBarShows(firstVehicle, hitPoints: 90, lostHitPoints: 0); // the vehicle was repaired
        AssertBarShows(firstVehicle, hitPoints: 60, lostHitPoints: 30);
        AssertBarShows(secondVehicle, hitPoints: 40, lostHitPoints: 0);
        AssertBarShows(firstVehicle, hitPoints: 60, lostHitPoints: 0);
        bar.Hide();
        AssertBarShows(firstVehicle, hitPoints: 20, lostHitPoints: 0);

        void AssertBarShows(VehicleController vehicle, int hitPoints, int lostHitPoints, double seconds = 0.1)
        {
            vehicle.CurrentHP = hitPoints;
            bar.Show(vehicle, Color.White);
            battlefield.Advance(seconds);
            Assert.Equal(hitPoints / 100f, bar.Left.FillFraction, tolerance: 0.001f);
            Assert.Equal(lostHitPoints / 100f, MathF.Max(0, bar.LostHitPoints.FillFraction - bar.Left.FillFraction), tolerance: 0.001f);
        }
    }
}
