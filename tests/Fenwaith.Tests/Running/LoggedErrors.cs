using System.Collections.Concurrent;
using System.Reflection;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Makes a test fail if a game logs errors or exceptions, unless the test expects them with <see cref="ExpectsErrorsAttribute"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class LoggedErrorsFailAttribute : BeforeAfterTestAttribute
{
    // Each process runs one test at a time. The list is cleared after a test rather than before it, so that errors from the constructor of
    // the test class count too.
    private static readonly ConcurrentQueue<(string Text, string Place)> _errors = new();

    static LoggedErrorsFailAttribute() => Log.Failed += AddError;

    /// <summary>Records an error from a game client that has its own log.</summary>
    internal static void AddError(string text, string place) => _errors.Enqueue((text, place));

    /// <summary>Records a line from a server's log, which contains only errors.</summary>
    internal static void AddError(string text) => AddError(text, "");

    public override void After(MethodInfo method, IXunitTest test)
    {
        // A test that fails early may leave its game running. No other test in this process could then start one.
        if (TestContext.Current.TestState?.Result == TestResult.Failed) GameHost.Running?.Dispose();
        var errors = _errors.ToArray();
        _errors.Clear();
        var expected = TextsOf(method);
        var possible = TextsOf(method.DeclaringType!);
        var unexpected = errors
            .Where(error => !expected.Concat(possible).Any(text => IsIn(error, text)))
            .DistinctBy(static error => error.Text)
            .Select(static error => $"{error.Text}\n{error.Place}")
            .ToArray();
        const string advice = "Errors were logged. "
            + "Fix their cause, or declare them with [ExpectsErrors] if the test causes them on purpose.";
        Assert.True(unexpected.Length == 0, $"{advice}\n{string.Join('\n', unexpected)}");
        if (test.TestMethodArguments.Length > 0) return; // not every case of a theory has to cause the errors
        foreach (var text in expected)
            Assert.True(errors.Any(error => IsIn(error, text)), $"The test expects this error, but it wasn't logged: {text}");
    }

    private static bool IsIn((string Text, string Place) error, string text) =>
        error.Text.Contains(text, StringComparison.Ordinal);
    private static IReadOnlyList<string> TextsOf(MemberInfo member) =>
        member.GetCustomAttribute<ExpectsErrorsAttribute>()?.Texts ?? [];
}

/// <summary>Marks a test that causes errors on purpose. If a class is marked, each of its tests may cause them.</summary>
/// <param name="texts">A part of each error's text.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
public sealed class ExpectsErrorsAttribute(params string[] texts) : Attribute
{
    public IReadOnlyList<string> Texts => texts;
}
