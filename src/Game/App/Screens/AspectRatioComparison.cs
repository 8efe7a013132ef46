/*
 * Compares an aspect ratio with a threshold, using the operator that the condition names.
 */
namespace Game.App.Screens;

internal static class AspectRatioComparison
{
    /// <summary>
    /// None and undefined values give false. EqualTo is exact: 1.33f doesn't equal 4f / 3.
    /// </summary>
    public static bool IsMetBy(this AspectRatioCondition condition, float aspectRatio, float threshold) => condition switch
    {
        AspectRatioCondition.GreaterThan => aspectRatio > threshold,
        AspectRatioCondition.GreaterThanEqualTo => aspectRatio >= threshold,
        AspectRatioCondition.LessThan => aspectRatio < threshold,
        AspectRatioCondition.LessThanEqualTo => aspectRatio <= threshold,
        AspectRatioCondition.EqualTo => aspectRatio == threshold,
        _ => false,
    };
}
