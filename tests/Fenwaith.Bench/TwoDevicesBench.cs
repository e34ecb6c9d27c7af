using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates one player with two devices and a server over many random steps, and records what they do and store. A seed always gives the
/// same record, even on a busy machine, so that two versions of the code can be compared. STORIES=DIR saves one file per seed, SEED=7 sets
/// the first seed, SEEDS=3 the number of seeds, and STEPS=40 the number of steps.
/// </summary>
public sealed class TwoDevicesBench : Bench
{
    public override void Run(Report report)
    {
        var folder = Environment.GetEnvironmentVariable("STORIES");
        var (first, steps) = (Setting("SEED", 1), Setting("STEPS", 120));
        for (var seed = first; seed < first + Setting("SEEDS", 1); seed++)
        {
            using var story = new DeviceSimulation(seed);
            var console = Console.Error;
            Console.SetError(TextWriter.Null); // hides errors about lost connections, which are part of the test
            try { story.Play(steps); }
            finally
            {
                Console.SetError(console);
                if (folder != null)
                {
                    Directory.CreateDirectory(folder);
                    File.WriteAllLines(Path.Combine(folder, $"{seed}.txt"), story.Lines);
                }
            }
            var sum = SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', story.Lines)));
            report.Add($"lines-{seed}", story.Lines.Count, "lines");
            report.Add($"checksum-{seed}", BitConverter.ToUInt32(sum), "");
            report.Add($"exceptions-{seed}", story.Faults, "exceptions");
            if (story.Faults > 0) Log.Error("Something has gone wrong in one of the games.");
        }
    }
}
