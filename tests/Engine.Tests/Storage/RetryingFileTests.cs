/*
 * Counts the attempts of RetryingFile.Retry on an action that reports a locked file. The calls
 * build on each other: a timeout is remembered and leaves later calls one attempt, until
 * ResetBackoff restores the patience.
 */
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class RetryingFileTests
{
    [Fact]
    public void Locked_files_are_retried_until_one_wait_has_timed_out()
    {
        Assert.Equal(3, CountAttempts(until: 3));
        Assert.True(CountAttempts() > 3);
        Assert.Equal(1, CountAttempts());
        RetryingFile.ResetBackoff();
        Assert.Equal(3, CountAttempts(until: 3));
    }

    /// <summary>
    /// Without `until` the action fails at each attempt and the exception must come out; with a
    /// number, that attempt succeeds and an exception fails the test.
    /// </summary>
    private static int CountAttempts(int until = int.MaxValue)
    {
        var attempts = 0;
        try
        {
            RetryingFile.Retry(() =>
            {
                attempts++;
                if (attempts < until) throw new IOException("held", unchecked((int)0x80070020)); // Windows' error for a locked file
            });
        }
        catch (IOException) { Assert.Equal(int.MaxValue, until); }
        return attempts;
    }
}
