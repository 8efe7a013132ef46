/*
 * Converts a value and its unit into seconds, minutes and hours. The first read of a property runs
 * Initialize, which fills three cached fields that later reads reuse. A change to _unit or _value
 * after that would no longer reach these fields, whereas TimeSpan reads both directly each time.
 */
using Engine.Objects;

namespace Trellum.Core;

/// <summary>A duration as defined by content, with a value and its unit.</summary>
public sealed class TimePeriod
{
    [Setup] private Unit _unit;
    [Setup] private float _value;

    private float valueInSeconds;
    private float valueInMinutes;
    private float valueInHours;
    private bool hasInitialized;

    public TimePeriod() { }

    public TimePeriod(Unit unit, float value) => (_unit, _value) = (unit, value);

    public enum Unit { Seconds, Minutes, Hours }

    public float InSeconds
    {
        get { Initialize(); return valueInSeconds; }
    }

    public float InMinutes
    {
        get { Initialize(); return valueInMinutes; }
    }

    public float InHours
    {
        get { Initialize(); return valueInHours; }
    }

    /// <summary>The duration in whole units: 1.5 hours become one hour.</summary>
    public TimeSpan TimeSpan
    {
        get
        {
            // Not needed for the result, but it throws for an unknown unit, which the switch below
            // would otherwise treat as seconds.
            Initialize();
            return _unit switch
            {
                Unit.Hours => TimeSpan.FromHours((int)_value),
                Unit.Minutes => TimeSpan.FromMinutes((int)_value),
                _ => TimeSpan.FromSeconds((int)_value),
            };
        }
    }

    /// <summary>Calculates the values, once.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        GenerateAllValues();
        // Set only after the calculation succeeded, so an unknown unit throws again on the next
        // call.
        hasInitialized = true;
    }

    private void GenerateAllValues() =>
        (valueInHours, valueInMinutes, valueInSeconds) = _unit switch
        {
            Unit.Hours => (_value, _value * 60, _value * 60 * 60),
            Unit.Minutes => (_value / 60, _value, _value * 60),
            Unit.Seconds => (_value / 60 / 60, _value / 60, _value),
            _ => throw new ArgumentException($"TargetUnit is of an unknown value - '{_unit}'"),
        };
}
