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
        var recordFolder = Environment.GetEnvironmentVariable("STORIES");
        var (firstSeed, stepCount) = (GetSetting("SEED", 1), GetSetting("STEPS", 120));
        for (var seed = firstSeed; seed < firstSeed + GetSetting("SEEDS", 1); seed++)
        {
            using var simulation = new DeviceSimulation(seed);
            var errorOutput = Console.Error;
            Console.SetError(TextWriter.Null); // hides errors about lost connections, which are part of the test
            try { simulation.RunSteps(stepCount); }
            finally
            {
                Console.SetError(errorOutput);
                if (recordFolder != null)
                {
                    Directory.CreateDirectory(recordFolder);
                    File.WriteAllLines(Path.Combine(recordFolder, $"{seed}.txt"), simulation.RecordedLines);
                }
            }
            var checksum = SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', simulation.RecordedLines)));
            report.Add($"lines-{seed}", simulation.RecordedLines.Count, "lines");
            report.Add($"checksum-{seed}", BitConverter.ToUInt32(checksum), "");
            report.Add($"exceptions-{seed}", simulation.ErrorCount, "exceptions");
            if (simulation.ErrorCount > 0) Log.Error("Something has gone wrong in one of the games.");
        }
    }
}
